const names = `
  arrow-right arrow-up askCollab Badge BulkBar calendarDays Checkbox circle-exclamation-point ConfirmDialog
  countries Dialog dialogs documentFiles exportFile eye eye-off Field file-down FileInput folder gearTaxonomy
  getAppOrigin Grip groupDevices hasGivenWay icons inDraft initialsOf InlineErrorMessage isLiveProject
  isPrintUnavailable list-icons makeDocument networkStatus Notice paperSizes parseUrl parts PasswordField pdfWorkers
  pendingFile people pickAndWrite printHtml projectColors projectSummary quantity randomToken readAmount
  readBlobAsDataUrl records rotate-ccw saveFile savesAtOnce scheduleSpan Segmented Slate sliders-horizontal Stepper
  Tape TextField trash typeOnward typing units useBackToClose useDocumentExport useEscapeToClose useGrowingText useIsNear
  useListedGear useOfflineReason useOnlineStatus usePopupMotion useRangeSelection useSearchParamsState useSwipeToClose
  wrench
`

/**
 * Scripts that thirty or more others import, as counted in a build. The entry page leads to their files, so that a change
 * of one renames only that one. A name that is gone costs nothing.
 */
export const mostImported = names.trim().split(/\s+/)
