import { useMemo } from 'react'
import { planAfa } from '@/core/assets'
import { useCompanyScope } from '@/core/companies'
import { useExpenseCategories } from '@/core/expenses'
import { useLoaded, useRecords } from '@/core/records'
import { collectAfaPostingRows } from '@/data/billing'
import { expenses } from '@/data/records/expenses'
import { fixedAssets } from '@/data/records/fixedAssets'
import { useTranslation } from '@/i18n'
import { ButtonLink, Notice } from '@/shared/components'
import { useListedGear } from '@/shared/hooks/device/useListedGear'
import { useToday } from '@/shared/hooks/ui/useToday'

/** Warns that the profit of a year is too high, since its depreciation is missing. */
export function DepreciationNotice({ year }: { year: number }) {
  const { t } = useTranslation()
  const { scope } = useCompanyScope()
  const gear = useListedGear()
  const assets = useRecords(fixedAssets)
  const booked = useLoaded(expenses)
  const categories = useExpenseCategories()
  const isOver = useToday() > `${year}-12-31`
  const isDue = useMemo(() => {
    const rows = collectAfaPostingRows(scope(gear), scope(assets), year).filter(({ amount }) => amount > 0)
    const { gone, due } = planAfa(year, rows, { expenses: booked, categories })
    return gone.length + due.length > 0
  }, [scope, gear, assets, booked, categories, year])
  return (
    isOver &&
    isDue && (
      <Notice
        tone="warning"
        actions={
          <ButtonLink size="sm" to="/accounting/assets">
            {t('reports.postAfa', 'Post AfA')}
          </ButtonLink>
        }
      >
        {t('reports.afaMissing', 'The depreciation of {year} isn’t in it yet.', { year })}
      </Notice>
    )
  )
}
