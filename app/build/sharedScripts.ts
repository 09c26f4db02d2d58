const anyOf = (names: string) => `(${names.trim().replace(/\s+/g, '|')})`

/**
 * What the first page and those for customers share with others, as counted in a build: they load nothing beside it
 * that they don't need. A name that is gone costs nothing.
 */
const icons = `
  archive arrow-down arrow-up-down circle-exclamation-point folder minus plus rotate-ccw sliders-horizontal trash
`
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
const ofLightPages = new RegExp(
  `/(icons/${anyOf(icons)}\\.mjs|${anyOf(modules)}\\.tsx?|pdf\\.worker\\.ts\\?.*)$`,
)

/** Scripts of a lower floor need none of a higher one. */
function scriptOf(id: string): string {
  if (id.includes('/node_modules/')) return 'controls'
  return /\/shared\/(components|hooks|contexts)\//.test(id) ? 'parts' : 'records'
}

/**
 * Joins what forty or more parts of the application use into three scripts. Each of two hundred small ones would take
 * an old laptop five milliseconds, on every page.
 */
export const sharedScripts = {
  name: scriptOf,
  debugName: 'shared scripts',
  test: (id: string) => !ofLightPages.test(id),
  minShareCount: 40,
  includeDependenciesRecursively: false,
}
