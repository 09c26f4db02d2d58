import { FileSpreadsheet } from 'lucide-react'
import { buildAnalyticsCsv } from '@/data/analytics'
import { categoryDisplayName } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Button, Select } from '@/shared/components'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { toIsoDay } from '@/shared/utils/dates'
import { csvBlob } from '@/shared/utils/io/buildCsv'
import type { Project } from '@/types'
import { useMoney } from '../useMoney'
import { FigureCards } from './FigureCards'
import { MonthTable } from './MonthTable'
import { SpendWidgets } from './SpendWidgets'
import { useRentalFigures } from './useRentalFigures'
import './RentalAnalytics.css'

const fileStem = () => `rental-analytics-${toIsoDay()}`

interface ChoiceProps {
  label: string
  /** The words for no choice. */
  all: string
  options: readonly string[]
  nameOf?: (option: string) => string
  value: string
  onChange: (value: string) => void
}

const Choice = ({ label, all, options, nameOf = (name) => name, value, onChange }: ChoiceProps) => (
  <Select
    aria-label={label}
    value={value}
    options={[
      { value: '', label: all },
      ...options.map((option) => ({ value: option, label: nameOf(option) })),
    ]}
    onChange={onChange}
  />
)

/** What rented gear costs over all productions, and what sub-rentals bring. */
export function RentalAnalytics({ projects }: { projects: readonly Project[] }) {
  const { t, locale } = useTranslation()
  const { currency } = useMoney()
  const [year, setYear] = useSearchParamsState('year')
  const [house, setHouse] = useSearchParamsState('house')
  const [category, setCategory] = useSearchParamsState('category')
  const figures = useRentalFigures(projects, { year, house, category })
  const { choices, isHidden, months, onPaper } = figures
  const failed = t('common.exportFailed', 'Export failed. Please try again.')
  usePageExport({
    paper: isHidden
      ? null
      : {
          label: t('productionDashboard.rentalPdf', 'Export rental figures'),
          make: (exportPdf) =>
            exportPdf('rentalAnalytics', { currency, ...onPaper }, fileStem(), {
              failed,
              isBranded: true,
            }),
        },
  })
  const exportCsv = async () => {
    try {
      await exportFile(csvBlob(buildAnalyticsCsv(onPaper, locale)), `${fileStem()}.csv`)
    } catch (error) {
      reportError({ message: 'Analytics CSV export failed', error, source: 'RentalAnalyticsDashboard' })
      showToast({ type: 'error', message: failed })
    }
  }
  return (
    <div className="rental-analytics">
      <div className="tools">
        <p className="muted">
          {isHidden
            ? t(
                'analytics.hidden',
                'What rented gear costs is left out: you don’t see the budget of any project.',
              )
            : t(
                'analytics.source',
                'Counts the day rates that are agreed with rental houses, on the Budget tab of each project.',
              )}
        </p>
        {choices.years.length > 0 && (
          <>
            <Choice
              label={t('analytics.year', 'Year')}
              all={t('analytics.allYears', 'All years')}
              options={[...new Set([...(year ? [year] : []), ...choices.years])].sort().reverse()}
              value={year}
              onChange={setYear}
            />
            <Choice
              label={t('analytics.house', 'Rental house')}
              all={t('analytics.allHouses', 'All rental houses')}
              options={choices.houses}
              value={house}
              onChange={setHouse}
            />
            <Choice
              label={t('analytics.category', 'Category')}
              all={t('analytics.allCategories', 'All categories')}
              options={choices.categories}
              nameOf={(name) => categoryDisplayName(t, name)}
              value={category}
              onChange={setCategory}
            />
          </>
        )}
        {!isHidden && (
          <Button icon={FileSpreadsheet} onClick={() => void exportCsv()}>
            CSV
          </Button>
        )}
      </div>
      <FigureCards figures={figures} />
      <div className="widgets">
        {!isHidden && <SpendWidgets figures={figures} />}
        {months.length > 0 && <MonthTable figures={figures} />}
      </div>
    </div>
  )
}
