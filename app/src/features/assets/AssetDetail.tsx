import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useLoaded } from '@/core/records'
import {
  type AssetInBooks,
  type AssetRegisterRow,
  afaInputsFromGear,
  assetClassName,
  disposalReasonName,
  previewDisposal,
  scheduleOfItem,
} from '@/data/billing'
import { type Expense, expenses } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { IconButton, Slate, SlateCell, Table } from '@/shared/components'
import { Facts } from '@/shared/components/Facts'
import { DetailHead } from '@/shared/components/ListPage'
import { formatSum } from '@/shared/components/sales'
import { useHasPage } from '@/shared/contexts/registries'
import { formatDate } from '@/shared/utils/dates'
import { AssetStatus } from './assetColumns'

interface AssetDetailProps {
  row: AssetRegisterRow
  asset: AssetInBooks
  year: number
  notes: string | undefined
  /** What has to be said of deleted gear. */
  question: ReactNode
  actions: ReactNode
  onClose: () => void
}

/** One asset beside the register: its value year by year, and the receipts behind it. */
export function AssetDetail({ row, asset, year, notes, question, actions, onClose }: AssetDetailProps) {
  const { t, tPlural, locale } = useTranslation()
  const money = (amount: number) => formatSum(amount, locale)
  const { quantity, base } = afaInputsFromGear(asset.item)
  const { opening, disposal } = asset.item
  const { rows } = scheduleOfItem(asset.item)
  const outcome = disposal && previewDisposal(asset, disposal)
  return (
    <>
      <DetailHead onClose={onClose}>
        <div className="grow">
          <p className="muted">{assetClassName(t, row.assetClass)}</p>
          <h2>{row.name}</h2>
        </div>
        <IconButton icon={X} label={t('ui.close', 'Close')} onClick={onClose} />
      </DetailHead>
      <div className="ui-detail-body asset-detail">
        <Slate>
          <SlateCell caption={t('assets.column.costPlain', 'Cost')} unit="€">
            {money(row.acquisitionCost)}
          </SlateCell>
          <SlateCell caption={t('assets.valueShort', 'End of {year}', { year })} unit="€">
            {money(row.restbuchwert)}
          </SlateCell>
        </Slate>
        {question && <section>{question}</section>}
        <section>
          {!disposal && !question && <AssetStatus row={row} compact={false} />}
          <Facts>
            {row.acquisitionDate && (
              <li>
                <span className="secondary">{t('assets.column.bought', 'Bought')}</span>
                <span>{formatDate(row.acquisitionDate)}</span>
              </li>
            )}
            {quantity > 1 && (
              <li>
                <span className="secondary">
                  {tPlural('assets.units', quantity, { one: '{count} unit', other: '{count} units' })}
                </span>
                <span>{t('assets.each', '{amount} € each', { amount: money(base) })}</span>
              </li>
            )}
            {opening && (
              <li>
                <span className="secondary">
                  {t('assets.openingOf', 'Taken over {year}', { year: opening.asOfYear })}
                </span>
                <span>{money(opening.restbuchwert)} €</span>
              </li>
            )}
          </Facts>
        </section>
        {disposal && (
          <section>
            <h3>{disposalReasonName(t, disposal.reason)}</h3>
            <Facts>
              <li>
                <span className="secondary">{t('assets.disposal.date', 'Left on')}</span>
                <span>{formatDate(disposal.date)}</span>
              </li>
              {disposal.reason === 'sold' && (
                <li>
                  <span className="secondary">{t('assets.disposal.price', 'Price')}</span>
                  <span>{money(disposal.proceedsNet ?? 0)} €</span>
                </li>
              )}
              {outcome && (
                <li>
                  <span className="secondary">{t('assets.disposal.valueThen', 'Book value then')}</span>
                  <span>{money(outcome.restbuchwert)} €</span>
                </li>
              )}
              {outcome && (
                <li>
                  <span className="secondary">
                    {outcome.gainLoss < 0
                      ? t('assets.disposal.loss', 'Loss')
                      : t('assets.disposal.profit', 'Gain')}
                  </span>
                  <span>{money(Math.abs(outcome.gainLoss))} €</span>
                </li>
              )}
            </Facts>
          </section>
        )}
        {rows.length > 0 && (
          <section>
            <h3>{t('assets.yearByYear', 'Year by year')}</h3>
            <Table
              label={t('assets.yearByYear', 'Year by year')}
              currentId={`${year}`}
              columns={[
                { id: 'year', label: t('assets.year', 'Year'), render: (entry) => entry.id },
                { id: 'afa', label: 'AfA €', isNumber: true, render: ({ afa }) => money(afa) },
                {
                  id: 'value',
                  label: t('assets.column.value', 'Book value €'),
                  isNumber: true,
                  render: ({ closingRBW }) => money(closingRBW),
                },
              ]}
              rows={rows.map((entry) => ({ ...entry, id: `${entry.year}` }))}
            />
          </section>
        )}
        <Receipts id={row.id} />
        {notes && (
          <section>
            <h3>{t('assets.form.notes', 'Notes')}</h3>
            <p className="notes">{notes}</p>
          </section>
        )}
      </div>
      <div className="ui-detail-foot">{actions}</div>
    </>
  )
}

const belongsTo = ({ linkedAssetId, linkedGearItemId, linkedOwnedGearId, deleted }: Expense, id: string) =>
  !deleted && [linkedAssetId, linkedGearItemId, linkedOwnedGearId].includes(id)

/** The receipts with which an asset was bought, and what was posted of it. */
function Receipts({ id }: { id: string }) {
  const { t, locale } = useTranslation()
  const hasPage = useHasPage('/accounting/expenses/:id')
  const found = useLoaded(expenses)
    .filter((expense) => belongsTo(expense, id))
    .sort((one, other) => (one.occurredAt ?? '').localeCompare(other.occurredAt ?? ''))
  if (!found.length) return null
  return (
    <section>
      <h3>{t('assets.expenses', 'Expenses')}</h3>
      <Facts>
        {found.map((expense) => {
          const name = expense.vendor || expense.description || formatDate(expense.occurredAt)
          return (
            <li key={expense.id}>
              {hasPage ? (
                <Link to={`/accounting/expenses/${encodeURIComponent(expense.id)}`}>{name}</Link>
              ) : (
                <span>{name}</span>
              )}
              <span>{formatSum(expense.amountEur ?? 0, locale)} €</span>
            </li>
          )
        })}
      </Facts>
    </section>
  )
}
