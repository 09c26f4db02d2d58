/*
 * Draws the small marks that accompany an invoice in the list: dunning stage, lock, recurring
 * origin and import. Three of them look at the invoice and draw nothing when they don't apply, so
 * a caller can place them without asking first. LockChip makes no such test; its caller has to
 * know that there is a lock.
 */
import { BellRing, LockKeyhole, Repeat } from 'lucide-react'
import { useResolvedAccountingProfile } from '@/core/companies'
import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import { normalizeProfileFinancials } from '@/data/companies'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Badge } from '@/shared/components'
import { formatCurrency } from '@/shared/utils/currency'

/** How far the reminders have come, while something is still open. */
export function DunningBadge({ invoice, open }: { invoice: Invoice; open: number }) {
  const { t, locale } = useTranslation()
  const profile = useResolvedAccountingProfile()
  // A stage that is missing or can't be read as a number becomes 0, and so gives no badge.
  const stage = Number(invoice.dunningStage) || 0
  if (stage < 1 || open <= 0) return null
  // Stages count from one, the names from zero: stage 2 takes entry 1. A stage without an entry
  // falls back to the translated text, such as "4. Mahnung".
  const { dunningStageNames } = normalizeProfileFinancials(profile?.financials)
  const { status, paidAmount = 0, currency = 'EUR' } = invoice
  // After a part payment the badge also says what remains. That sum is `open` as handed in, not
  // something worked out from `paidAmount` here.
  const isPartlyPaid = status === 'partially_paid' && paidAmount > 0
  return (
    <span
      role="img"
      aria-label={t('invoices.list.mahnung.ariaLabel', 'Active dunning stage {stage}', { stage })}
      data-stage={stage}
      data-open-amount={open}
    >
      <Badge tone="warning">
        <BellRing />
        {dunningStageNames[stage - 1] ?? t('invoices.list.mahnung.stage', '{stage}. Mahnung', { stage })}
        {isPartlyPaid && (
          <small>
            {t('invoices.list.mahnung.openAmount', '({amount} open)', {
              amount: formatCurrency(open, currency, { locale }),
            })}
          </small>
        )}
      </Badge>
    </span>
  )
}

/** Another device, with this name, has it open. */
export function LockChip({ device }: { device: string }) {
  const { t } = useTranslation()
  // An empty device name still means a lock; the text then speaks of "another device".
  const text = t('invoices.list.lock.tooltip', 'Edited on {device} — read-only until released', {
    device: device || t('invoices.list.lock.unknownDevice', 'another device'),
  })
  return (
    <span role="img" aria-label={text} title={text}>
      <LockKeyhole />
    </span>
  )
}

export function RecurringMark({ invoice }: { invoice: Invoice }) {
  const { t } = useTranslation()
  if (!invoice.recurringScheduleId) return null
  const text = t('invoices.list.recurring', 'Generated from a recurring schedule')
  return (
    <span role="img" aria-label={text} title={text}>
      <Repeat />
    </span>
  )
}

/** Says that another program has issued the invoice. */
export function ImportedChip({ invoice }: { invoice: Invoice }) {
  const { t } = useTranslation()
  // `false` draws nothing, so other invoices get no chip.
  return isImportedRecord(invoice) && <Badge>{t('invoices.imported.chip', 'Imported')}</Badge>
}
