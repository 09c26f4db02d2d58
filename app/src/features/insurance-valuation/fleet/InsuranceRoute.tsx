import { FileSpreadsheet, Package, Plus, ShieldCheck, ShieldOff, Trash2 } from 'lucide-react'
import { useCallback, useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import type { InsurancePolicy } from '@/data/insurance'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, Segmented, SeoHead } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { GearTabs } from '@/shared/components/GearTabs'
import { Facets, ListPage, ListSearchField, useListPage } from '@/shared/components/ListPage'
import { PolicyForm } from '@/shared/components/policies/PolicyForm'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useUnprintableNames } from '@/shared/hooks/documents/useUnprintableNames'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { searchTexts } from '@/shared/utils/searchUtils'
import { FleetOverview } from './FleetOverview'
import { InsuranceDetail } from './InsuranceDetail'
import { insuranceColumns } from './insuranceColumns'
import {
  type InsuranceOrder,
  type InsuranceView,
  isInView,
  orderEntries,
  sortColumns,
  viewLabel,
  views,
} from './insuranceView'
import { useInsuranceExclusion } from './useInsuranceExclusion'
import { type InsuranceEntry, useInsuranceValuation } from './useInsuranceValuation'
import { useRemovePolicies } from './useRemovePolicies'
import { valuationPaper } from './valuationPaper'
import './InsuranceRoute.css'

const ErpamDialog = lazyWithRetry(() => import('../erpam/ErpamDialog'), { componentName: 'ErpamDialog' })

const search = searchTexts(({ name, details, row }: InsuranceEntry) => [
  name,
  details,
  ...row.policies.flatMap(({ provider, policy_number }) => [provider, policy_number]),
])

/** What own gear is worth, and what of it is insured. */
export default function InsuranceRoute() {
  const { t, locale } = useTranslation()
  const navigate = useNavigate()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const valuation = useInsuranceValuation()
  const { entries, rows } = valuation
  const [status, setStatus] = useSearchParamsState('status')
  const [sort, setSort] = useSearchParamsState('sort')
  const view = views.find((known) => known === status) ?? null
  const setView = (next: InsuranceView) => setStatus(next)
  const order: InsuranceOrder = useMemo(
    () => ({
      by: sortColumns.find((column) => column === sort.replace('-', '')) ?? 'status',
      isDescending: sort.startsWith('-'),
    }),
    [sort],
  )
  const page = useListPage({
    entries: useMemo(() => entries.filter((entry) => isInView(entry, view)), [entries, view]),
    address: 'insured',
    search,
    groups: useCallback((shown: readonly InsuranceEntry[]) => orderEntries(shown, order), [order]),
    find: (id) => entries.find((entry) => entry.id === id),
    showAll: () => setView(null),
  })
  const [edited, setEdited] = useState<{
    entries: readonly InsuranceEntry[]
    policy?: InsurancePolicy
  } | null>(null)
  const [isExporting, setExporting] = useState(false)
  const exclude = useInsuranceExclusion()
  const removePolicies = useRemovePolicies()
  const tellUnprintable = useUnprintableNames()
  usePageExport({
    paper: {
      label: t('insurance.valuationPdf', 'Valuation PDF'),
      disabledReason: rows.length ? undefined : t('insurance.nothingToExport', 'Nothing is insured here yet'),
      make: async (exportPdf) => {
        const [data, fileName] = valuationPaper(valuation)
        if (await exportPdf('gearValuation', data, fileName, { isBranded: true }))
          tellUnprintable(data.rows.flatMap(({ name, details, policies }) => [name, details, ...policies]))
      },
    },
    next: entries.length
      ? {
          label: t('insurance.erpam.export', 'ERPAM Export'),
          icon: FileSpreadsheet,
          run: () => setExporting(true),
        }
      : null,
  })
  const part = t('insurance.parts', 'Show')
  const parts = [null, ...views]
    .map((value) => ({
      value: value ?? 'all',
      view: value,
      label: viewLabel(t, value),
      count: entries.filter((entry) => isInView(entry, value)).length,
    }))
    .filter(({ count, view: value }) => count > 0 || value === view || value === null)
  const showGear = () => void navigate('/owned-gear')
  return (
    <>
      <SeoHead title={t('insurance.title', 'Insurance')} />
      <ListPage
        tour="insurance-valuation"
        searchOnTop
        page={page}
        className="insurance"
        title={isWide ? t('ownedGear.title', 'Owned Gear') : t('insurance.title', 'Insurance')}
        subtitle={<GearTabs current="insurance" />}
        columns={useMemo(() => insuranceColumns(t, locale), [t, locale])}
        sorting={{
          columnId: order.by,
          direction: order.isDescending ? 'desc' : 'asc',
          onToggle: (id) => setSort(order.by === id && !order.isDescending ? `-${id}` : id),
        }}
        nameOf={({ name }) => name}
        overview={entries.length > 0 && <FleetOverview {...valuation} />}
        search={
          <div className="line grow insurance-tools">
            {isWide && (
              <Segmented
                label={part}
                value={view ?? 'all'}
                onChange={(value) => setView(views.find((known) => known === value) ?? null)}
                segments={parts.map(({ value, label, count }) => ({ value, label, count }))}
              />
            )}
            <ListSearchField page={page} label={t('insurance.search', 'Gear, policy')} />
          </div>
        }
        facets={
          !isWide && (
            <Facets
              label={part}
              entries={parts.map(({ value, view: choice, label, count }) => ({
                id: value,
                label,
                count,
                isCurrent: choice === view,
                onSelect: () => setView(choice),
              }))}
            />
          )
        }
        actions={[
          {
            label: t('insurance.viewGear', 'View Owned Gear'),
            icon: Package,
            isPhoneOnly: true,
            onSelect: showGear,
          },
        ]}
        detail={(entry) => (
          <InsuranceDetail
            entry={entry}
            onEditPolicy={(policy) => setEdited({ entries: [entry], ...(policy && { policy }) })}
            onExclude={exclude}
            onClose={page.close}
          />
        )}
        bulk={(selected) => {
          const items = selected.filter(({ row }) => row.kind === 'item')
          const [excluded, included] = [true, false].map((isExcluded) =>
            items.filter((entry) => entry.isExcluded === isExcluded).map(({ id }) => id),
          ) as [string[], string[]]
          return (
            <>
              <Button size="sm" icon={Plus} onClick={() => setEdited({ entries: selected })}>
                {t('insurance.addPolicy', 'Add Policy')}
              </Button>
              {selected.some(({ row }) => row.policies.length) && (
                <Button size="sm" icon={Trash2} onClick={() => removePolicies(selected)}>
                  {t('insurance.removePolicies', 'Remove policies')}
                </Button>
              )}
              {included.length > 0 && (
                <Button size="sm" icon={ShieldOff} onClick={() => exclude(included, true)}>
                  {t('insurance.exclude', 'Exclude')}
                </Button>
              )}
              {excluded.length > 0 && (
                <Button size="sm" icon={ShieldCheck} onClick={() => exclude(excluded, false)}>
                  {t('insurance.include', 'Include')}
                </Button>
              )}
            </>
          )
        }}
        empty={
          page.query ? undefined : entries.length ? (
            <EmptyState
              illustration="search"
              title={t('insurance.emptyPart', 'No items match this filter.')}
              action={{ label: t('insurance.showAll', 'Show all items'), onClick: () => setView(null) }}
            />
          ) : (
            <EmptyState
              illustration="case"
              title={t('insurance.emptyTitle', 'No owned gear items found.')}
              description={t(
                'insurance.emptyText',
                'Insurance values are calculated from your owned gear. Add gear to your inventory to see it valued here.',
              )}
              action={{ label: t('insurance.viewGear', 'View Owned Gear'), onClick: showGear }}
            />
          )
        }
      >
        {edited && <PolicyForm {...edited} onClose={() => setEdited(null)} />}
        {isExporting && (
          <DialogOnDemand onClose={() => setExporting(false)}>
            <ErpamDialog valuation={valuation} onClose={() => setExporting(false)} />
          </DialogOnDemand>
        )}
      </ListPage>
    </>
  )
}
