const anyOf = (names: string) => `(${names.trim().replace(/\s+/g, '|')})`

/**
 * What the first page and those for customers share with others, as counted in a build: they load nothing beside it
 * that they don't need. A name that is gone costs nothing.
 */
const modules = `
  Badge Checkbox ConfirmDialog Dialog Field FileInput InlineErrorMessage Modal Notice PullToRefresh ScheduleStrip
  Segmented Slate Tape TextField TourOffer ageText agreementRegistry agreements/\\w+ askCollab calendarDays countries
  exportFile formatScheduleDateLabel gearTaxonomy hasGivenWay inDraft initialsOf isLiveProject isPrintUnavailable
  makeDocument networkStatus overtimeConditionsSync parseUrl pdfWorkers people pickAndWrite printHtml projectActions
  projectColors projectNaming projectSummary quantity queryClient rateRules readAmount readBlobAsDataUrl saveFile
  savesAtOnce scheduleSpan stageLabel tours/index units useBackToClose useDocumentExport useFolders useGrowingText
  useInitialLoad useOnlineStatus usePopupMotion useQuery useRangeSelection useSearchParamsState useSwipeToClose
  useTourOffer
`
const ofLightPages = new RegExp(`/(${anyOf(modules)}\\.tsx?|pdf\\.worker\\.ts\\?.*)$`)

/** The lower floor needs nothing of the higher one. */
const scriptOf = (id: string) => (/\/shared\/(components|hooks|contexts)\//.test(id) ? 'parts' : 'records')

/**
 * Joins what forty or more parts of the application use into two scripts: each small one would take an old laptop five
 * milliseconds, on every page. Packages stay apart, since customers need little of them.
 */
export const sharedScripts = {
  name: scriptOf,
  debugName: 'shared scripts',
  test: (id: string) => !id.includes('/node_modules/') && !ofLightPages.test(id),
  minShareCount: 40,
  includeDependenciesRecursively: false,
}
