Option Explicit
' Carries out a job file, a command a line, its parts between tabs; \n, \t and \\ stand for themselves in values:
'   open FILE       a new document after a template or another document
'   set NAME VALUE  a merge value; "open" forgets all
'   fill            puts the values where the document has their fields
'   append FILE     another document behind it, on a new page
'   save FILE FILTER    "Rich Text Format", "writer_pdf_Export", "MS Word 2007 XML", "Text"
'   close
' JOB.log tells of each file that was written ("saved"), of fields without a value ("unknown"), of fields that LibreOffice
' doesn't understand ("condition"), of a failure ("error"), and ends with "done".
Dim Names(300) As String, Values(300) As String, Count As Integer, Report As Integer

Function Setting(key As String, value)
	Dim pair As New com.sun.star.beans.PropertyValue
	pair.Name = key : pair.Value = value
	Setting = pair
End Function

Function Plain(ByVal text As String) As String
	text = Replace(text, "\\", Chr(1))
	text = Replace(Replace(text, "\n", Chr(10)), "\t", Chr(9))   ' new lines, no paragraphs
	Plain = Replace(text, Chr(1), "\")
End Function

Function ValueOf(ByVal wanted As String)   ' empty for none
	Dim i As Integer
	wanted = LCase(wanted)
	For i = 0 To Count - 1
		If Names(i) = wanted Then
			ValueOf = Plain(Values(i))   ' only those that are asked for: there are two hundred
			Exit Function
		End If
	Next
	Print #Report, "unknown" & Chr(9) & wanted
End Function

Sub PutValue(range, wanted As String)
	Dim value, place
	value = ValueOf(wanted)
	If IsEmpty(value) Then Exit Sub
	place = range.Text.createTextCursorByRange(range)
	place.String = value
	If Len(value) = 0 Then CloseUp(place)
End Sub

Sub CloseUp(place)   ' a line on which nothing is left, as an address has one
	Dim before, after
	before = place.Text.createTextCursorByRange(place)
	after = place.Text.createTextCursorByRange(place)
	before.goLeft(1, True)
	after.goRight(1, True)
	If Right(before.String, 1) = Chr(10) And (Len(after.String) = 0 Or Right(after.String, 1) = Chr(10)) Then before.String = ""
End Sub

Sub Fill(doc)
	Dim search, hits, i, fields, field, list(2000), last, paragraphs, paragraph, portions, portion, mark, code
	search = doc.createSearchDescriptor()
	search.SearchRegularExpression = True
	search.SearchString = "\$\$\$[A-Za-z0-9_]+\$\$\$"   ' also where formatting cuts it, in headers, tables and frames
	hits = doc.findAll(search)
	For i = hits.Count - 1 To 0 Step -1
		PutValue(hits.getByIndex(i), Mid(hits.getByIndex(i).String, 4, Len(hits.getByIndex(i).String) - 6))
	Next
	fields = doc.TextFields.createEnumeration()
	last = -1
	While fields.hasMoreElements()
		last = last + 1 : list(last) = fields.nextElement()
	Wend
	For i = 0 To last
		field = list(i)
		If field.supportsService("com.sun.star.text.TextField.GetReference") Then
			PutValue(field.Anchor, field.SourceName)                  ' { REF Name }
		ElseIf field.supportsService("com.sun.star.text.TextField.Database") Then
			PutValue(field.Anchor, field.TextFieldMaster.DataColumnName)   ' { MERGEFIELD Name }
		ElseIf field.supportsService("com.sun.star.text.TextField.User") Then
			PutValue(field.Anchor, field.TextFieldMaster.Name)             ' { DOCVARIABLE Name }
		ElseIf field.supportsService("com.sun.star.text.TextField.ConditionalText") Then
			If Len(field.Condition) = 0 Then Print #Report, "condition"  ' { IF ... }
		End If
	Next
	last = -1
	paragraphs = doc.Text.createEnumeration()
	While paragraphs.hasMoreElements()
		paragraph = paragraphs.nextElement()
		If paragraph.supportsService("com.sun.star.text.Paragraph") Then
			portions = paragraph.createEnumeration()
			While portions.hasMoreElements()
				portion = portions.nextElement()
				If portion.TextPortionType = "TextFieldStart" Then
					last = last + 1 : list(last) = portion.Bookmark
				End If
			Wend
		End If
	Wend
	For i = 0 To last                                                        ' { Name }
		mark = list(i)
		If mark.Parameters.hasByName("vnd.oasis.opendocument.field.code") Then
			code = Split(Trim(mark.Parameters.getByName("vnd.oasis.opendocument.field.code")), " ")
			PutValue(mark.Anchor, code(0))
		End If
	Next
End Sub

Sub AppendFile(doc, file As String)
	Dim place
	place = doc.Text.createTextCursor()
	place.gotoEnd(False)
	doc.Text.insertControlCharacter(place, com.sun.star.text.ControlCharacter.PARAGRAPH_BREAK, False)
	place.BreakType = com.sun.star.style.BreakType.PAGE_BEFORE
	place.insertDocumentFromURL(ConvertToURL(file), Array())
End Sub

Sub Run(job As String)
	Dim doc, parts, entry, source
	source = createUnoService("com.sun.star.io.TextInputStream")
	source.setInputStream(createUnoService("com.sun.star.ucb.SimpleFileAccess").openFileRead(ConvertToURL(job)))
	source.setEncoding("UTF-8")
	Report = FreeFile()
	Open job & ".log" For Output As #Report
	On Error Goto Failed
	While Not source.isEOF()
		entry = source.readLine()
		parts = Split(entry & Chr(9) & Chr(9), Chr(9))
		Select Case parts(0)
		Case "open"
			Count = 0
			' Read as it is, not as a template: a document without an address fetches what it links to.
			doc = StarDesktop.loadComponentFromURL(ConvertToURL(parts(1)), "_blank", 0, _
				Array(Setting("Hidden", True), Setting("AsTemplate", False), Setting("ReadOnly", True), Setting("MacroExecutionMode", 0)))
			If IsNull(doc) Then Error 53
			doc.lockControllers()
		Case "set"
			Names(Count) = parts(1) : Values(Count) = parts(2) : Count = Count + 1
		Case "fill"
			Fill(doc)
		Case "append"
			AppendFile(doc, parts(1))
		Case "save"
			doc.unlockControllers()
			doc.storeToURL(ConvertToURL(parts(1)), Array(Setting("FilterName", parts(2))))
			doc.lockControllers()
			Print #Report, "saved" & Chr(9) & parts(1)
		Case "close"
			doc.close(False)
			Print #Report, "closed"
		End Select
	Wend
	Print #Report, "done"
	Close #Report
	StarDesktop.terminate()
	Exit Sub
Failed:
	Print #Report, "error" & Chr(9) & parts(0) & Chr(9) & parts(1) & Chr(9) & Error$
	Close #Report
	StarDesktop.terminate()
End Sub
