-- Stages of the sales pipeline with their range of probability.
IF OBJECT_ID('dbo.CodeOrderPipelineStage', 'U') IS NULL
CREATE TABLE dbo.CodeOrderPipelineStage (
    Code            nvarchar(10) NOT NULL,
    Description     nvarchar(50) NULL,
    probability_min int NULL DEFAULT 0,
    probability_max int NULL DEFAULT 100,
    IsDefault       bit NOT NULL DEFAULT 0,
    is_lost         bit NOT NULL DEFAULT 0,
    IsJexOnly       bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeOrderPipelineStage PRIMARY KEY (Code)
)
GO
