import { ArrowLeft } from 'lucide-react'
import { useMemo } from 'react'
import { Link, useNavigate } from 'react-router'
import type { TaxEvent } from '@/data/accounting'
import { useTranslation } from '@/i18n'
import { EmptyState, IconButton } from '@/shared/components'
import { GroupedList } from '@/shared/components/GroupedList'
import { useHasPage } from '@/shared/contexts/registries'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { formatDate } from '@/shared/utils/dates'
import { formatSum } from '@/shared/utils/readAmount'
import './ReportFrame.css'

export interface Entry extends Pick<TaxEvent, 'source' | 'day' | 'reference'> {
  amount: number
}

export interface EntriesProps {
  /** The row of the report; without one nothing is open. */
  title: string | undefined
  sum: number
  entries: readonly Entry[]
  nameOf: (source: TaxEvent['source']) => string
  onClose: () => void
}

const addresses: Record<TaxEvent['source']['kind'], (id: string) => string> = {
  invoice: (id) => `/accounting/invoices/${id}`,
  expense: (id) => `/accounting/expenses/${id}`,
  disposal: (id) => `/accounting/assets?focus=asset:${id}`,
  cash: (id) => `/accounting/kassenbuch?focus=cash:${id}`,
}

/** The receipts behind a figure, each of which opens. */
export function Entries({ title, sum, entries, nameOf, onClose }: EntriesProps) {
  const { t, tPlural, locale } = useTranslation()
  const navigate = useNavigate()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const hasCashBook = useHasPage('/accounting/kassenbuch')
  const groups = useMemo(
    () => [{ id: 'all', rows: entries.map((entry, index) => ({ ...entry, id: `${index}` })) }],
    [entries],
  )
  if (title === undefined) {
    return (
      <EmptyState
        illustration="list"
        title={t('reports.choose', 'Choose a figure')}
        description={t('reports.chooseText', 'Its receipts then stand here.')}
      />
    )
  }
  const addressOf = ({ source: { kind, id } }: Entry) =>
    kind === 'cash' && !hasCashBook ? null : addresses[kind](id)
  return (
    <section className="ui-card reports-entries" aria-label={title}>
      <header>
        {!isWide && (
          <IconButton
            icon={ArrowLeft}
            variant="quiet"
            label={t('reports.back', 'All figures')}
            onClick={onClose}
          />
        )}
        <div className="grow">
          <div className="secondary">{title}</div>
          <div className="sum">
            {formatSum(sum, locale)} <small>€</small>
          </div>
          <div className="muted">
            {tPlural('reports.entryCount', entries.length, {
              one: '{count} entry',
              other: '{count} entries',
            })}
          </div>
        </div>
      </header>
      <GroupedList
        label={title}
        groups={groups}
        rowHeight={46}
        onRowKeyDown={(event, row) => {
          const address = addressOf(row)
          if (event.key === 'Enter' && address) void navigate(address)
        }}
        renderRow={(entry) => {
          const address = addressOf(entry)
          const name = nameOf(entry.source)
          const cells = (
            <>
              <span className="secondary">{formatDate(entry.day)}</span>
              <span className="grow clip">
                {name || entry.reference}
                {name && entry.reference && <small className="muted clip">{entry.reference}</small>}
              </span>
              <span>{formatSum(entry.amount, locale)}</span>
            </>
          )
          return address ? (
            <Link className="reports-entry" to={address} tabIndex={-1}>
              {cells}
            </Link>
          ) : (
            <div className="reports-entry">{cells}</div>
          )
        }}
      />
    </section>
  )
}
