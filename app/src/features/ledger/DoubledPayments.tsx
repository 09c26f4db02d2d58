/*
 * Shows a notice when the model reports payments that seem to be booked by hand already, and a
 * dialog that sets each pair side by side. Every answer, for one pair or for all, runs through one
 * function, which passes the references of the payments to tellPaymentsApart and offers to undo
 * it. The pairs are read from the model at each render and not copied, so the list follows the
 * ledger; only whether the dialog is open is kept here.
 */
import { useState } from 'react'
import { tellPaymentsApart } from '@/core/ledger'
import { offerUndo } from '@/core/records'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Notice } from '@/shared/components'
import { oncePerPress } from '@/shared/hooks/ui/useSteadyPress'
import { formatDate } from '@/shared/utils/dates'
import { formatSum } from '@/shared/utils/readAmount'
import { amountOfEntry } from './entries'
import type { Ledger } from './useLedger'
import './DoubledPayments.css'

/** Payments that somebody has booked by hand, and that invoices and receipts know of, too. One of each two counts. */
export function DoubledPayments({ ledger }: { ledger: Ledger }) {
  const { t, tPlural, locale } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  const { doubles, fiscalYear } = ledger.model
  // Has to stay below the hooks, since React needs the same ones in the same order at each render.
  if (!doubles.length) return null
  const answer = (some: typeof doubles, isDouble: boolean) => {
    // A payment without a refId yields an empty list, which flatMap drops, so there may be fewer
    // ids than pairs.
    const ids = some.flatMap(({ payment }) => payment.source.refId ?? [])
    offerUndo(
      isDouble
        ? t('ledger.doubles.once', 'Counts once')
        : t('ledger.doubles.twice', 'Counts as two payments'),
      tellPaymentsApart(fiscalYear, ids, isDouble),
    )
    // Compares with the pairs of the current render, before the answer shows in them. With three
    // pairs a single answer leaves the dialog open for the other two; the answer to the last one,
    // or to all at once, closes it.
    if (some.length === doubles.length) setIsOpen(false)
  }
  return (
    <>
      <Notice
        title={tPlural('ledger.doubles.title', doubles.length, {
          one: '{count} payment seems to be booked by hand already',
          other: '{count} payments seem to be booked by hand already',
        })}
        actions={
          <Button size="sm" onClick={() => setIsOpen(true)}>
            {t('ledger.doubles.compare', 'Compare')}
          </Button>
        }
      >
        {t('ledger.doubles.text', 'Until you say otherwise, only your own entry counts.')}
      </Notice>
      <Dialog
        isOpen={isOpen}
        title={t('ledger.doubles.question', 'Is it the same payment?')}
        onClose={() => setIsOpen(false)}
        actions={
          <>
            <Button onClick={() => setIsOpen(false)}>{t('ui.close', 'Close')}</Button>
            <Button variant="primary" onClick={() => answer(doubles, true)}>
              {t('ledger.doubles.all', 'All are the same')}
            </Button>
          </>
        }
      >
        <ul className="ledger-doubles">
          {doubles.map((double) => {
            const { manual, payment } = double
            return (
              <li key={payment.id}>
                <p className="grow">
                  <b>{formatSum(amountOfEntry(payment), locale)} €</b>
                  <span>
                    {formatDate(manual.date)} · {manual.description}
                  </span>
                  <span className="muted">
                    {formatDate(payment.date)} · {payment.description}
                  </span>
                </p>
                <Button size="sm" onClick={oncePerPress(() => answer([double], true))}>
                  {t('ledger.doubles.same', 'The same')}
                </Button>
                <Button size="sm" variant="quiet" onClick={oncePerPress(() => answer([double], false))}>
                  {t('ledger.doubles.two', 'Two payments')}
                </Button>
              </li>
            )
          })}
        </ul>
      </Dialog>
    </>
  )
}
