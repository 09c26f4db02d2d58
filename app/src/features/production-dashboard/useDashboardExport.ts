import { categoryDisplayName } from '@/data/projects'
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
      const { shootSchedule, crew = [], temporaryCrew = [], productionHub } = project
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
          crew: [...crew, ...temporaryCrew].map(personOf),
          locations: (productionHub?.shootLocations ?? []).map(({ name = '', address = '' }) => ({
            name,
            address,
          })),
          gear: project.categories.map(({ name, items }) => ({
            name: categoryDisplayName(t, name),
            count: items.length,
          })),
        },
        `production-overview-${fileStem(project)}-${todayInName()}`,
        wishes,
      )
    },
  }
}
