/*
 * Shows up to three kinds of notice above a timesheet, each drawn on its own condition: a question
 * whether the contract pays days already entered, word of a contract signed anew, and the rest of
 * a lump sum. The first two come from `useContractQuestions`, the third is worked out from the
 * computed entries. Each button that changes records does so within `inOneStep`, and the changes
 * this returns go to `offerUndo`, so that a single undo takes back the whole answer.
 */
import { type AgreedPay, useContractQuestions } from '@/core/contracts'
import { inOneStep, offerUndo, updateRecord } from '@/core/records'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { isComputed, restOfLumpSum } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useToday } from '@/shared/hooks/ui/useToday'
import { SettledWeeks } from '../setup/SettledWeeks'
import { useCurrencySign, useFigures } from '../useFigures'
import type { AnyEntry } from '../useTimesheet'
import './ContractNotices.css'

interface ContractNoticesProps {
  sheet: TimesheetProject
  /** All days of the engagement. */
  entries: readonly AnyEntry[]
  /**
   * Called from the notice of a renewed contract when that offers no `take`, so that the person
   * sets up the timesheet by hand.
   */
  onSetUp: () => void
}

/** What a signed contract leaves to its person: whether it pays days of before, and who gets the rest of a lump sum. */
export function ContractNotices({ sheet, entries, onSetUp }: ContractNoticesProps) {
  const { t, tPlural } = useTranslation()
  const { money } = useFigures()
  const currency = useCurrencySign(sheet)
  const { question, renewed } = useContractQuestions(sheet)
  // `question.answer` may touch several records, as “No” gives the contract a sheet of its own;
  // collecting them in one step lets the undo restore them together. The text of the toast depends
  // on the answer, the way back does not.
  const answer = (paysThem: boolean) => {
    const changes = inOneStep(() => question?.answer(paysThem), { isAutomatic: true })
    const done = paysThem
      ? t('timeTracking.contract.paysNow', 'Your contract pays these days')
      : t('timeTracking.contract.ownSheet', 'The contract has a timesheet of its own')
    offerUndo(done, changes)
  }
  // Pay with a count of days is a sum for all of them, pay without one is a daily rate: 1500 with
  // 5 days reads “for 5 days”, 300 without days reads “a day”. A count of 0 is read as a daily
  // rate too.
  const payText = ({ amount, days }: AgreedPay) => {
    const pay = `${money(amount)} ${currency}`
    return days
      ? tPlural(
          'timeTracking.contract.payForDays',
          days,
          {
            one: '{pay} for {count} day',
            other: '{pay} for {count} days',
          },
          { pay },
        )
      : t('timeTracking.contract.payADay', '{pay} a day', { pay })
  }
  // The button for this is drawn only while `renewed.take` exists; otherwise its place is taken by
  // the one that opens the setup.
  const takeRenewed = () => {
    const changes = inOneStep(() => renewed?.take?.(), { isAutomatic: true })
    offerUndo(t('timeTracking.contract.paysRenewed', 'Your days are paid as the contract says'), changes)
  }
  // Entries that are not computed are left out before the rest is worked out. Without a rest
  // neither of the two lump sum notices is drawn.
  const rest = restOfLumpSum(entries.filter(isComputed), sheet)
  const addRest = () => {
    if (!rest) return
    // The day that takes the rest is the one `restOfLumpSum` names as the last. Its date is stored
    // on the sheet, not on the entry.
    const { date: lastDay } = rest.last
    const changes = inOneStep(() => {
      // The updater works on the current record, so the other fields of the lump sum stay as they
      // are, and a sheet that has no lump sum any more is left unchanged.
      updateRecord(timesheetProjects, sheet.id, (current) =>
        current.lumpSum ? { ...current, lumpSum: { ...current.lumpSum, lastDay } } : current,
      )
    })
    offerUndo(t('timeTracking.contract.restAdded', 'The last day takes the rest'), changes)
  }
  const amount = `${money(rest?.amount ?? 0)} ${currency}`
  // Dates are compared as text, which works because year, month and day stand in this order: on
  // 2026-12-07 a last day of 2026-12-09 is still to come, and the last day itself counts as going
  // on. Without a last day the comparison is with an empty text, which no date precedes, so the
  // work counts as ended and the larger notice is shown.
  const isGoingOn = useToday() <= (sheet.lumpSum?.lastDay ?? '')
  // Shared by the quiet line shown while the work goes on and the notice shown afterwards. A
  // settled last day disables it and says why, since its week has to be taken back first.
  const addButton = (
    <Button
      disabledReason={
        rest?.isSettled
          ? t('timeTracking.contract.isHandedIn', 'The last day is handed in: take its week back first')
          : undefined
      }
      onClick={addRest}
    >
      {t('timeTracking.contract.addRest', 'Add to the last day')}
    </Button>
  )
  return (
    <>
      {question && (
        <Notice
          title={tPlural(
            'timeTracking.contract.paysDays',
            question.days,
            {
              one: 'Does your contract as {position} pay this {count} day, too?',
              other: 'Does your contract as {position} pay these {count} days, too?',
            },
            { position: question.position },
          )}
          actions={
            <>
              <Button onClick={() => answer(true)}>{t('common.yes', 'Yes')}</Button>
              <Button onClick={() => answer(false)}>{t('common.no', 'No')}</Button>
            </>
          }
        >
          {t(
            'timeTracking.contract.otherPay',
            'They would be paid otherwise. With “No” the contract gets a timesheet of its own.',
          )}
          <SettledWeeks sheet={sheet} />
        </Notice>
      )}
      {renewed && (
        <Notice
          title={
            renewed.hasOtherPay
              ? t('timeTracking.contract.renewed', 'Your contract was signed anew, and pays {pay}', {
                  pay: payText(renewed.after),
                })
              : t(
                  'timeTracking.contract.renewedRules',
                  'Your contract was signed anew, with other rules for hours and journeys',
                )
          }
          actions={
            renewed.take ? (
              <Button onClick={takeRenewed}>
                {t('timeTracking.contract.takeRenewed', 'Pay by the contract')}
              </Button>
            ) : (
              <Button onClick={onSetUp}>{t('timeTracking.sheet.setUp', 'Set up timesheet')}</Button>
            )
          }
        >
          {t(
            'timeTracking.contract.renewedText',
            'This timesheet pays {pay}. Weeks that are handed in keep their price.',
            {
              pay: payText(renewed.before),
            },
          )}
        </Notice>
      )}
      {rest && isGoingOn && (
        <p className="lump-sum-rest">
          {t('timeTracking.contract.leftSoFar', '{amount} of the lump sum are left.', { amount })}
          {addButton}
        </p>
      )}
      {rest && !isGoingOn && (
        <Notice title={t('timeTracking.contract.left', '{amount} are left', { amount })} actions={addButton}>
          {t('timeTracking.contract.leftText', 'Of the lump sum, in case the work has ended.')}
        </Notice>
      )}
    </>
  )
}
