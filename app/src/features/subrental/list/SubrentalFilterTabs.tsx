import { useMemo } from 'react'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { isInTab, type SubrentalListTab } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Segmented } from '@/shared/components'
import { Facets } from '@/shared/components/ListPage'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'

interface SubrentalFilterTabsProps {
  transactions: readonly RentalTransaction[]
  activeTab: SubrentalListTab
  setActiveTab: (tab: SubrentalListTab) => void
}

const tabs = ['active', 'completed', 'all'] as const

/** Which part of the list is shown; on phones as pills. */
export function SubrentalFilterTabs({ transactions, activeTab, setActiveTab }: SubrentalFilterTabsProps) {
  const { t } = useTranslation()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const counts = useMemo(
    () => tabs.map((tab) => transactions.filter((rental) => isInTab(rental, tab)).length),
    [transactions],
  )
  const names = {
    active: t('subrentals.tab.active', 'Active'),
    completed: t('subrentals.tab.completed', 'Completed'),
    all: t('subrentals.tab.all', 'All'),
  }
  const label = t('subrentals.tab.label', 'Filter tabs')
  const entries = tabs.map((tab, index) => ({ tab, label: names[tab], count: counts[index] ?? 0 }))
  return isWide ? (
    <Segmented
      label={label}
      value={activeTab}
      onChange={setActiveTab}
      segments={entries.map(({ tab, count, label: name }) => ({
        value: tab,
        label: name,
        ...(count > 0 && { count }),
      }))}
    />
  ) : (
    <Facets
      label={label}
      entries={entries.map(({ tab, ...entry }) => ({
        ...entry,
        id: tab,
        isCurrent: tab === activeTab,
        onSelect: () => setActiveTab(tab),
      }))}
    />
  )
}
