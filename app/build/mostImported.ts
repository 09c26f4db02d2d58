/**
 * Scripts that fifty or more others import, as counted in a build. The entry page leads to their files, so that a change
 * of one renames only that one. A name that is gone costs nothing.
 */
export const mostImported =
  'AmountField Checkbox ConfirmDialog DayField DeleteButton DiscardDialog Field FileInput FormDialog InlineErrorMessage Notice RestoredNotice Segmented Slate Status TextField ToggleSwitch address assetQr attributeNames buildCsv calendarDays catalogLookup closedLists comingItems convertInWorkers crewStatus csvEscape deviceCategories deviceLabels deviceValue euros expenseStatus fileType findOrCreateCategory gearDays gearLines getAppOrigin imageStorageService inDraft inSlices inputTax isImportedRecord isLiveProject issuer keepPicture keptDrafts lifecycle membership normalize notificationAddHandler openAmount parseUrl payTexts pdfColors pdfLoader pdfWorkers pendingUploads people periods projectColors quantity queue rentalRates savesAtOnce scheduleSpan scopeNow seedCategories statusTable stockFields syncDatabase units uploadFile useArmedAction useAskBeforeLeaving useBackToClose useDocumentExport useDraft useLibraryDevices useOnlineStatus usePopupMotion useRangeSelection useSearchParamsState useSwipeToClose whenDownloaded wholeMinutes'.split(
    ' ',
  )
