/*
 * Works out from the state of an expense which step its page offers on the main button and which
 * go into the menu. A draft gets the step that finalizes it, an open bill with something
 * outstanding gets the payment, and otherwise the next status is offered if it leads forward.
 * Changes of status run through move, which either asks an owner or changes the record here and
 * offers to undo it. The main step is also handed to usePageExport, and the finish key triggers
 * the takeNext that comes back.
 */
import { Banknote, CircleCheck, Package, Repeat, Send, Trash2, Undo2 } from 'lucide-react'
import type { RefObject } from 'react'
import { useNavigate } from 'react-router'
import { settleCorrected } from '@/core/banking'
import { useIssuer } from '@/core/companies'
import {
  addToOwnedGear,
  deleteExpenses,
  moveExpense,
  nextStepsOf,
  ownerToAskOf,
  unlinkOwnedGear,
} from '@/core/expenses'
import { getRecord, offerUndo } from '@/core/records'
import {
  type ExpenseStep,
  expenseStatusName,
  isOpenBill,
  missingForFinal,
  needsRate,
  outstandingOf,
} from '@/data/billing'
import { expenses } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import type { MenuItem } from '@/shared/components'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useFinishKey } from '@/shared/hooks/ui/useFinishKey'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import type { PageStep } from '@/shared/hooks/ui/usePageAction'
import { useHandIn } from '../crew/useHandIn'
import { isStepBack, useStepName } from '../useStepName'
import type { ExpenseModel } from './useExpenseModel'

interface StepsOptions {
  name: string
  /** Somebody has to say first that it isn't the same as another expense. */
  isDoubtful: boolean
  /**
   * Its current is null once the element is unmounted, which is how move notices after waiting
   * that the page was left.
   */
  page: RefObject<HTMLElement | null>
  onPay: () => void
  /** Leads on from an expense that needs nothing more. */
  onDone: () => void
}

/** What can be done with an expense: the one step that comes next, for the main button, and all others. */
export function useExpenseSteps(
  { expense, isStored, isDraft }: ExpenseModel,
  { name, isDoubtful, page, onPay, onDone }: StepsOptions,
) {
  const { t, locale } = useTranslation()
  const navigate = useNavigate()
  const stepName = useStepName()
  const { id } = expense
  // An expense that isn't stored yet has no steps: next is undefined, and finalize falls back to
  // the status final.
  const [next, ...others] = isStored ? nextStepsOf(expense) : []
  const issuer = useIssuer(expense)
  // Only the first gap is taken, so the button names one thing to fill in at a time.
  const missing = missingForFinal(expense, issuer)[0]
  const isForOwner = ownerToAskOf(expense) !== undefined
  const offlineReason = useOfflineReason()
  const { askOwner, isAsking } = useHandIn()
  const move = async (status: ExpenseStep['status']) => {
    // With an owner to ask, this path ends here whatever the answer: nothing is moved by
    // moveExpense and no undo is offered. Only a draft whose request went through leads on.
    if (isForOwner) {
      // Whoever has gone to another page meanwhile stays there.
      if ((await askOwner(expense, status)) && isDraft && page.current) onDone()
      return
    }
    const moved = moveExpense(id, status)
    // What was paid before leads on from there.
    const reached = getRecord(expenses, id)?.status ?? status
    // Names the status that the record has now, which can differ from the one asked for.
    offerUndo(`${name}: ${expenseStatusName(reached, locale)}`, moved)
    // This isDraft comes from the render in which the step was chosen, so it still says whether
    // the expense was a draft before the move. Later changes of status stay on the page.
    if (!isDraft) return
    settleCorrected(id)
    onDone()
  }
  const reasons = {
    amount: t('expenses.page.needsAmount', 'Write the total first.'),
    date: t('expenses.page.needsDate', 'Write the date first.'),
    rate: t('expenses.page.needsRate', 'Write the exchange rate first.'),
    vat: t('expenses.page.needsVat', 'Choose the VAT first. 0% is an answer, too.'),
  }
  // An open bill with nothing outstanding doesn't count as owed, so its main button shows
  // goFurther instead of the payment.
  const isOwed = !isDraft && isOpenBill(expense) && outstandingOf(expense) > 0
  // Changes with the status as well as the id: "a1 draft" becomes "a1 final" after the move. The
  // steps that change the status share it.
  const meaning = `${id} ${expense.status}`
  // The order of the spreads ranks the reasons, since a later disabledReason replaces an earlier
  // one. Offline and without a total, the button asks for the total. The doubt about a double
  // counts only when nothing is missing, and then replaces the offline reason.
  const finalize: PageStep = {
    label: stepName(next?.status ?? 'final'),
    meaning,
    icon: isForOwner ? Send : CircleCheck,
    ...(isForOwner && offlineReason && { disabledReason: offlineReason }),
    ...(missing && { disabledReason: reasons[missing] }),
    ...(!missing &&
      isDoubtful && { disabledReason: t('expenses.double.first', 'Is this the same expense? Look above.') }),
    run: () => move(next?.status ?? 'final'),
  }
  const pay: PageStep = {
    label: t('expenses.bill.pay', 'Record payment'),
    icon: Banknote,
    run: onPay,
  }
  const addToGear = () => {
    const { id: gearId, changes } = addToOwnedGear(expense)
    offerUndo(t('expenses.page.inGear', 'Added to your gear'), changes)
    void navigate(`/owned-gear?focus=gear:${gearId}`)
  }
  // The next status can also be a step back. Such a step never gets onto the main button and is
  // listed in the menu.
  const leadsOn = next && !isStepBack(next.status, expense.status)
  const goFurther: PageStep | null = leadsOn
    ? {
        label: stepName(next.status, expense.status),
        meaning,
        icon: CircleCheck,
        ...(isForOwner && offlineReason && { disabledReason: offlineReason }),
        run: () => move(next.status),
      }
    : null
  const step = isDraft ? finalize : isOwed ? pay : goFurther
  const { takeNext } = usePageExport({ next: step })
  // The key works only for a draft that can be finalized now. Any reason that disables the button
  // also takes the action away from the key.
  useFinishKey(isDraft && !finalize.disabledReason ? takeNext : null)
  // The next step joins the menu only where the main button doesn't offer it: when a payment is
  // owed, or when it leads back. A draft's next step is left out, because finalize has it already.
  // Entries whose condition fails stay in the list as false.
  const items: (MenuItem | false)[] = [
    ...[...(next && (isOwed || !leadsOn) && !isDraft ? [next] : []), ...others].map(({ status }) => ({
      label: stepName(status, expense.status),
      icon: isStepBack(status, expense.status) ? Undo2 : CircleCheck,
      ...(isForOwner && offlineReason && { disabledReason: offlineReason }),
      disabled: isAsking,
      onSelect: () => void move(status),
    })),
    isStored &&
      expense.kind !== 'travel' &&
      !expense.linkedOwnedGearId && {
        label: t('expenses.page.toGear', 'Add to own gear'),
        icon: Package,
        disabledReason: needsRate(expense) ? reasons.rate : undefined,
        onSelect: addToGear,
      },
    isStored &&
      !!expense.linkedOwnedGearId && {
        label: t('expenses.page.notGear', 'Not own gear after all'),
        icon: Undo2,
        onSelect: () =>
          offerUndo(t('expenses.page.costAgain', 'Counts as an expense again'), unlinkOwnedGear(expense)),
      },
    isStored &&
      expense.kind !== 'travel' && {
        label: t('expenses.recurring.make', 'Make recurring'),
        icon: Repeat,
        onSelect: () => void navigate('/settings/accounting/recurring-expenses', { state: { from: id } }),
      },
    isStored && {
      label: t('expenses.page.delete', 'Delete'),
      icon: Trash2,
      danger: true,
      onSelect: () => {
        offerUndo(t('expenses.page.deleted', 'Expense deleted'), deleteExpenses([id]))
        onDone()
      },
    },
  ]
  return { step, items, isAsking, addToGear }
}
