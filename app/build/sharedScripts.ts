const anyOf = (names: string) => `(${names.trim().replace(/\s+/g, '|')})`

/**
 * What the first page and those for customers share with others, as counted in a build: they load nothing beside it
 * that they don't need. A name that is gone costs nothing.
 */
const modules = `
  Badge BulkBar Checkbox ConfirmDialog Dialog Field FileInput InlineErrorMessage ModalShell Notice PasswordField
  PullToRefresh ScheduleStrip Segmented Slate Stepper Tape TextField TourOffer ageText agreementRegistry
  agreements/\\w+ askCollab calendarDays calendarRegions compareNames countries createArchive exportFile formatScheduleDateLabel
  gearTaxonomy getAppOrigin hasGivenWay inDraft initialsOf isComposing isLiveProject isPrintUnavailable makeDocument networkStatus
  overtimeConditionsSync parseUrl pdfWorkers people pickAndWrite printHtml projectActions projectColors projectNaming
  projectSummary providerPalette quantity queryClient randomToken rateRules readAmount readBlobAsDataUrl readFunctionRefusal saveFile
  savesAtOnce scheduleSpan sectionNames stageLabel tours/index typeOnward units useBackToClose useDocumentExport useEscapeToClose
  useFolders useGrowingText useInitialLoad useIsNear useMutation useOfflineReason useOnlineStatus useOwnPresses usePopupMotion
  useQuery useRangeSelection useSearchParamsState useSwipeToClose useTourOffer
`
const ofLightPages = new RegExp(`/(${anyOf(modules)}\\.tsx?|pdf\\.worker\\.ts\\?.*)$`)

/** What would bring a large package to every page. */
const heavy = /\/data\/pdf-tools\/|\/(SortableItem|parseXml|useSortableList)\.tsx?$/

const icons = `
  archive arrow-down arrow-right arrow-up arrow-up-down battery-full calendar-days circle-exclamation-point eraser eye
  eye-off file-down folder globe image-up laptop layout-grid lightbulb lock-keyhole mail map-pin minus pen-line phone
  plane plus rotate-ccw scroll-text send sliders-horizontal smartphone trash user-round wand-sparkles wrench
`
const iconsOfLightPages = new RegExp(`/${anyOf(icons)}\\.mjs$`)

/** The lower floor needs nothing of the higher one. */
const scriptOf = (id: string) => (/\/shared\/(components|hooks|contexts)\//.test(id) ? 'parts' : 'records')

/**
 * Joins what many parts of the application use into a few scripts: each small one would take an old laptop five
 * milliseconds, on every page. Other packages stay apart, since customers need little of them.
 */
export const sharedScripts = [
  // A few bytes each, for whatever has a text field or a list: as many files would cost the first visit more than they hold.
  {
    name: 'typing',
    test: /\/src\/shared\/(contexts\/(inDraft|savesAtOnce)|utils\/(compareNames|isComposing))\.ts$/,
    includeDependenciesRecursively: false,
  },
  {
    name: 'list-icons',
    test: /\/lucide-react\/dist\/esm\/icons\/(archive|arrow-down|arrow-up-down|folder|minus|plus|sliders-horizontal|trash)\.mjs$/,
    includeDependenciesRecursively: false,
  },
  {
    name: 'dialogs',
    test: /\/src\/app\/(modals\/\w+|layout\/MoreSheet)\.tsx$/,
    includeDependenciesRecursively: false,
  },
  {
    name: 'icons',
    test: (id: string) => id.includes('/lucide-react/dist/esm/icons/') && !iconsOfLightPages.test(id),
    minShareCount: 3,
    includeDependenciesRecursively: false,
  },
  {
    name: scriptOf,
    debugName: 'shared scripts',
    test: (id: string) => !id.includes('/node_modules/') && !heavy.test(id) && !ofLightPages.test(id),
    minShareCount: 15,
    includeDependenciesRecursively: false,
  },
]
