import { useEffect, useRef, useState } from 'react'
import { useIssuer } from '@/core/companies'
import { lockYear, postEntry, waitForServer } from '@/core/ledger'
import { accounts } from '@/data/accounting'
import { openReserveOf } from '@/data/accounting/ledger'
import { syncEngineState } from '@/data/sync'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { useSyncStatus } from '@/shared/hooks/sync/useSyncStatus'
import { eventBus } from '@/shared/services/eventBus'
import { showToast } from '@/shared/services/showToast'
import { formatSum } from '@/shared/utils/readAmount'
import type { Ledger } from './useLedger'
import './LockDialog.css'

/** All that is missing before a year can be closed for good, and what then happens. */
export function LockDialog({ ledger, onClose }: { ledger: Ledger; onClose: () => void }) {
  const { t, tPlural, locale } = useTranslation()
  const [isBusy, setIsBusy] = useState(false)
  const [isOffline, setIsOffline] = useState(false)
  const { lockedCount } = useSyncStatus()
  const { model, companyId, yearName, lockProblem, unbooked } = ledger
  const isUg = useIssuer().legalForm?.toLowerCase() === 'ug'
  const reserve = isUg && !model.fiscalYear.closedAt ? openReserveOf(model) : 0
  const putAside = () =>
    postEntry(
      {
        date: model.fiscalYear.end,
        description: `Gesetzliche Rücklage ${yearName}`,
        standsFor: `reserve of ${model.fiscalYear.id}`,
        legs: [
          { accountNumber: accounts.retainedEarnings, side: 'soll', amount: reserve },
          { accountNumber: accounts.legalReserve, side: 'haben', amount: reserve },
        ],
      },
      companyId,
    )
  const problems = {
    locked: t('ledger.lock.locked', '{year} is locked already.', { year: yearName }),
    running: t('ledger.lock.running', '{year} is not over yet.', { year: yearName }),
    begunTwice: t('ledger.lock.begunTwice', 'Choose first on which day the books have begun.'),
    earlierOpen: t('ledger.lock.earlierOpen', 'Lock the years before it first.'),
    failed: t('ledger.lock.failed', 'Some records could not be booked. The page names them.'),
    unbalanced: t('ledger.lock.unbalanced', 'Aktiva and Passiva differ. Check the opening balance.'),
  }
  const sealed =
    lockedCount > 0 &&
    t('sync.lockedReceipts', 'Some records wait for your encryption password. Receipts may be among them.')
  // While the server answers, receipts or even the lock may arrive from another device.
  const latest = useRef(ledger)
  useEffect(() => {
    latest.current = ledger
  })
  const lock = async () => {
    setIsBusy(true)
    const isReady = await waitForServer()
    setIsBusy(false)
    setIsOffline(!isReady)
    const now = latest.current
    const isSameYear = now.model.fiscalYear.start === model.fiscalYear.start
    // Another device that was faster has done what was asked for.
    const isDone = now.lockProblem === 'locked'
    if (!isReady || syncEngineState.lockedCount || !isSameYear || (now.lockProblem && !isDone)) return
    now.stay()
    if (!isDone) lockYear(now.model, now.fiscalYears, companyId)
    onClose()
    showToast({ type: 'success', message: t('ledger.lock.done', '{year} is locked', { year: yearName }) })
  }
  return (
    <Dialog
      isOpen
      title={t('ledger.lock.title', 'Lock {year}?', { year: yearName })}
      description={t(
        'ledger.lock.text',
        'Its entries get their numbers and never change again. The next year begins with its balances. What changes later in an invoice or a receipt is corrected there.',
      )}
      onClose={() => !isBusy && onClose()}
      actions={
        <>
          <Button onClick={onClose} disabled={isBusy}>
            {t('ui.cancel', 'Cancel')}
          </Button>
          <Button
            variant="primary"
            busy={isBusy}
            disabledReason={lockProblem ? problems[lockProblem] : sealed || undefined}
            onClick={() => void lock()}
          >
            {t('ledger.lock.action', 'Lock {year}', { year: yearName })}
          </Button>
        </>
      }
    >
      <ul className="ledger-checks">
        {lockProblem && <li className="warn">{problems[lockProblem]}</li>}
        {sealed && (
          <li className="warn">
            {sealed}{' '}
            <Button size="sm" onClick={() => eventBus.publish('encryption:unlock')}>
              {t('ledger.lock.unlock', 'Unlock')}
            </Button>
          </li>
        )}
        {isOffline && (
          <li className="warn">
            {t(
              'ledger.lock.offline',
              'This needs a connection: another device may have receipts that are not here yet. Try again once all is saved.',
            )}
          </li>
        )}
        <li>
          {tPlural('ledger.lock.entries', model.journal.length, {
            one: '{count} entry gets its number.',
            other: '{count} entries get their numbers.',
          })}
        </li>
        {reserve > 0 && (
          <li>
            {t(
              'ledger.lock.reserve',
              'A UG puts a quarter of its surplus aside until its share capital is 25,000 €: {amount} € are open.',
              { amount: formatSum(reserve, locale) },
            )}{' '}
            <Button size="sm" onClick={putAside}>
              {t('ledger.lock.putAside', 'Put aside')}
            </Button>
          </li>
        )}
        {unbooked.count > 0 && (
          <li>
            {tPlural(
              'ledger.lock.unbooked',
              unbooked.count,
              {
                one: '{count} bank line, {sum} €, stays out of the books.',
                other: '{count} bank lines, {sum} €, stay out of the books.',
              },
              { sum: formatSum(unbooked.sum, locale) },
            )}
          </li>
        )}
      </ul>
    </Dialog>
  )
}
