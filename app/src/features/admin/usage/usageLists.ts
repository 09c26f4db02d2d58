import type { UsageFigures } from '@/data/analytics/services/adminAnalyticsService'
import { findPdfTool } from '@/data/pdf-tools'
import { houseDirectory } from '@/data/rental-houses'
import type { Translate } from '@/i18n'
import { buildCsv, csvBlob, spreadsheetForm } from '@/shared/utils/io/buildCsv'
import type { RankedItem } from './LeaderboardList'

/** Tools with a page of their own; all others are PDF tools. */
const pageNames = (t: Translate): Readonly<Record<string, string>> => ({
  'tools/power-calculator': t('navigation.pages.powerCalculator', 'Power Calculator'),
  'tools/lens-coverage': t('navigation.pages.lensCoverage', 'Lens Coverage'),
  'tools/dof-simulator': t('navigation.pages.dofSimulator', 'Depth of Field'),
  'tools/diopter-calculator': t('navigation.pages.diopterCalculator', 'Diopter Calculator'),
  'tools/shimming-guide': t('navigation.pages.shimmingGuide', 'Shimming Guide'),
  'tools/frame-line-composer': t('navigation.pages.frameLineComposer', 'Frame Line Composer'),
  'tools/film-length-calculator': t('navigation.pages.filmLengthCalculator', 'Film Length Calculator'),
  'pdf-tools/workflow-editor': t('navigation.pages.pdfWorkflows', 'PDF Workflows'),
})

/** A tool by the path of its page. */
function nameOfTool(path: string, t: Translate): string {
  const slug = path.slice(path.indexOf('/') + 1)
  return pageNames(t)[path] ?? findPdfTool(slug)?.name(t) ?? slug
}

function nameOfHouse(id: string | null, t: Translate): string {
  const house = houseDirectory.find((each) => each.id === id)
  return house ? `${house.name}, ${house.city}` : (id ?? t('admin.usage.others', 'Others'))
}

/** The ranked lists of the page, each with its title. */
export const usageLists = (figures: UsageFigures, t: Translate): { title: string; items: RankedItem[] }[] => [
  {
    title: t('admin.usage.topCameras', 'Cameras planned most'),
    items: figures.cameraPackages.map(({ parentDeviceName, count }) => ({ label: parentDeviceName, count })),
  },
  {
    title: t('admin.usage.topDevices', 'Own devices added most'),
    items: figures.customDevices.map(({ name, brand, count }) => ({
      label: [brand, name].filter(Boolean).join(' '),
      count,
    })),
  },
  {
    title: t('admin.usage.topRules', 'Own rules used most'),
    items: figures.autoGearRules.map(({ triggerName, count }) => ({ label: triggerName, count })),
  },
  {
    title: t('admin.usage.topHouses', 'Rental houses in projects'),
    items: figures.rentalHouses.map(({ id, count }) => ({ label: nameOfHouse(id, t), count })),
  },
  {
    title: t('admin.usage.topTools', 'Tools opened most'),
    items: figures.tools.map(({ tool, count }) => ({ label: nameOfTool(tool, t), count })),
  },
]

interface Table {
  figures: readonly RankedItem[]
  lists: ReturnType<typeof usageLists>
  t: Translate
  locale: string
}

/** All figures of the page as a table. */
export function usageCsv({ figures, lists, t, locale }: Table): Blob {
  const { separator, figure } = spreadsheetForm(locale)
  const rows = [{ title: t('admin.usage.title', 'Usage'), items: figures }, ...lists].flatMap(
    ({ title, items }) => items.map(({ label, count }) => [title, label, figure(count)]),
  )
  const header = [
    t('admin.usage.list', 'List'),
    t('admin.usage.what', 'What'),
    t('admin.usage.count', 'Count'),
  ]
  return csvBlob(buildCsv(header, rows, { separator }))
}
