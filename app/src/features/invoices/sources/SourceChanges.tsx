import { useEffect, useState } from 'react'
import {
  answerSourceChange,
  readSourceChanges,
  type SourceAnswer,
  type SourceChange,
  useBillingSoon,
} from '@/core/invoices'
import { useIfLoaded, useRecords } from '@/core/records'
import { billingDrafts } from '@/data/records/billingDrafts'
import { expenses } from '@/data/records/expenses'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { formatSum } from '@/shared/components/sales'
import { reportWarn } from '@/shared/services/logger'
import { currencyUnit } from '@/shared/utils/readAmount'
import type { InvoiceModel } from '../editor/useInvoiceModel'

/** Typing goes on meanwhile: only what has settled is compared. */
const settledAfter = 300

function useSourceChanges(invoice: Invoice, isAsked: boolean): readonly SourceChange[] {
  const [changes, setChanges] = useState<readonly SourceChange[]>([])
  const records = useBillingSoon()
  const receipts = useIfLoaded(expenses)
  const lostItems = useRecords(billingDrafts)
  // biome-ignore lint/correctness/useExhaustiveDependencies: whatever a source says may have changed with them
  useEffect(() => {
    if (!isAsked) return setChanges([])
    let isGone = false
    const timer = setTimeout(() => {
      readSourceChanges(invoice).then(
        (found) => !isGone && setChanges(found),
        (error: unknown) =>
          reportWarn({
            message: 'A draft was not compared with its sources',
            error,
            source: 'SourceChanges',
          }),
      )
    }, settledAfter)
    return () => {
      isGone = true
      clearTimeout(timer)
    }
  }, [invoice, records, receipts, lostItems, isAsked])
  return changes
}

interface SourceChangesProps {
  model: InvoiceModel
  onAnswered?: () => void
  /** Hears whether there is something to decide. */
  onCompared?: (hasChanges: boolean) => void
}

/** Names each source of a draft that says something else by now, with both sums. */
export function SourceChanges({ model, onAnswered, onCompared }: SourceChangesProps) {
  const { t, locale } = useTranslation()
  const { invoice, isReadOnly, change } = model
  const changes = useSourceChanges(invoice, !isReadOnly)
  const unit = currencyUnit(invoice.currency)
  const hasChanges = changes.length > 0
  useEffect(() => onCompared?.(hasChanges), [hasChanges, onCompared])
  if (!hasChanges) return null
  const notices = changes.map((changed) => {
    const { key, name, here, now } = changed
    const answer = (given: SourceAnswer) => () => {
      change((current) => answerSourceChange(current, changed, given))
      onAnswered?.()
    }
    const sums = { here: `${formatSum(here, locale)} ${unit}`, now: `${formatSum(now, locale)} ${unit}` }
    return (
      <Notice
        key={key}
        tone="warning"
        title={t('invoices.changed.title', '{name} has changed since', { name })}
        actions={
          <>
            <Button size="sm" onClick={answer('use')}>
              {t('invoices.changed.use', 'Use {now}', sums)}
            </Button>
            <Button size="sm" onClick={answer('keep')}>
              {t('invoices.changed.keep', 'Keep {here}', sums)}
            </Button>
            <Button size="sm" variant="quiet" onClick={answer('cut')}>
              {t('invoices.changed.cut', 'Cut the link')}
            </Button>
          </>
        }
      >
        {t('invoices.changed.text', 'This invoice has {here} of it, by now it is {now}.', sums)}
      </Notice>
    )
  })
  return <section className="grid gap-2">{notices}</section>
}
