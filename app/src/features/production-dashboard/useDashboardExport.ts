import { groupBy } from '@common/groupBy'
import { useAddressBook } from '@/core/contacts'
import { withContactDetails } from '@/data/call-sheets'
import { categoryDisplayName, wantedItems } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { getCurrencySign } from '@/shared/utils/currency'
import { toIsoDay } from '@/shared/utils/dates'
import type { Project } from '@/types'
import type { ProjectFigures } from './useProjectFigures'

const todayInName = () => toIsoDay()

const fileStem = ({ name }: Project): string => name.replace(/[^A-Za-z0-9]/g, '_') || 'project'

const personOf = ({ name = '', role = '', phone = '' }) => ({ name, role, phone })

/** The papers of one production. */
export function useDashboardExport(
  project: Project | undefined,
  { summary, summarizeAlone }: ProjectFigures,
) {
  const { t, locale } = useTranslation()
  const { progress, exportPdf } = useDocumentExport()
  const contacts = useAddressBook()
  const wishes = {
    isBranded: true,
    failed: t('common.exportFailed', 'Export failed. Please try again.'),
  }
  return {
    exportDashboard: () => {
      if (!project || progress !== null) return
      const currency = getCurrencySign(locale)
      const { name, client } = project
      return exportPdf(
        'productionDashboard',
        { project: name, client, currency, summary: summarizeAlone() },
        `production-dashboard-${fileStem(project)}-${todayInName()}`,
        wishes,
      )
    },
    exportOverview: () => {
      if (!project || progress !== null) return
      const {
        shootSchedule,
        crew = [],
        temporaryCrew = [],
        productionHub,
        categories,
        temporaryGear,
      } = project
      // Gear for some days only has sections of its own, with the same names.
      const sections = groupBy([...categories, ...temporaryGear], ({ name }) => categoryDisplayName(t, name))
      return exportPdf(
        'productionOverview',
        {
          project: project.name,
          client: project.client,
          shootDays: summary.totalShootDays,
          periods: {
            prep: shootSchedule?.prepPeriods ?? [],
            shooting: shootSchedule?.shootingPeriods ?? [],
            return: shootSchedule?.returnDays ?? [],
          },
          crew: withContactDetails([...crew, ...temporaryCrew], contacts).map(personOf),
          locations: (productionHub?.shootLocations ?? []).map(({ name = '', address = '' }) => ({
            name,
            address,
          })),
          gear: [...sections]
            .map(([name, lists]) => ({ name, count: wantedItems(lists).length }))
            .filter(({ count }) => count),
        },
        `production-overview-${fileStem(project)}-${todayInName()}`,
        wishes,
      )
    },
  }
}
