-- Biographies once had their own words in the text for searches, which ask for others in place of "+" and of the word C:
-- the index has no signs, and no single letters.
UPDATE dbo.Biography
SET BIO_Text = REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(REPLACE(
    ' ' + REPLACE(REPLACE(REPLACE(BIO_Text, '+', 'JexPlus'), CHAR(13), ' '), CHAR(10), ' ') + ' ',
    ' C ', ' JexCee '), ' C,', ' JexCee,'), ' C.', ' JexCee.'), ' C;', ' JexCee;'), ' C/', ' JexCee/'),
    ' C\', ' JexCee\'), '"C"', '"JexCee"'),
  ModifyDateTime = ModifyDateTime
WHERE BIO_Text > ''
GO
