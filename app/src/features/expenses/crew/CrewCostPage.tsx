/*
 * Shows one cost that a crew member handed in, with its receipt and facts, and lets the owner of
 * the project answer it. nextStepsOf says which answers are open: the first becomes the main
 * action of the page, the others go into a menu. Both end in answer, which sends the new status
 * through answerCrewCost and tells how it went. The page changes no figures and keeps no copy of
 * the cost; what it shows follows from the cost it is given.
 */
import { CircleCheck, FolderOpen, Undo2 } from 'lucide-react'
import { useState } from 'react'
import {
  answerCrewCost,
  type CrewCost,
  nextStepsOf,
  useCrewNames,
  useExpenseCategories,
} from '@/core/expenses'
import { useRecord } from '@/core/records'
import { expenseStatusName, getCategoryName, paidWithWeeks } from '@/data/billing'
import type { ExpenseStatus as StatusName } from '@/data/records/expenses'
import { projects } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { ButtonLink, SeoHead } from '@/shared/components'
import { Facts } from '@/shared/components/Facts'
import { HeadActions } from '@/shared/components/HeadActions'
import { MoreMenu } from '@/shared/components/MoreMenu'
import { useTopLine } from '@/shared/contexts/topLine'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { formatDate, formatDateSpan } from '@/shared/utils/dates'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'
import { ExpenseStatus } from '../list/ExpenseStatus'
import { ExpenseHistory } from '../page/ExpenseHistory'
import { ReceiptView } from '../page/ReceiptView'
import { useStepName } from '../useStepName'
import '../page/ExpensePage.css'

const parent = '/accounting/expenses'

/** What somebody else had to pay for a project, with the receipt. Whoever owns the project answers; the figures stay. */
export function CrewCostPage({ cost }: { cost: CrewCost }) {
  const { t, locale } = useTranslation()
  const stepName = useStepName()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const offlineReason = useOfflineReason()
  const categories = useExpenseCategories()
  const { expense, row } = cost
  const name = useCrewNames([cost])(cost)
  // A missing amount counts as 0 and a missing currency as EUR, so the total has a value in any
  // case.
  const { status, amountOriginal = 0, currencyOriginal = 'EUR', amountEur, travel } = expense
  // A hook can't be skipped, so it is called without a linked project too. Where no record is
  // found, the card below shows the project name from the row as plain text, without a link.
  const project = useRecord(projects, expense.linkedProjectId ?? '')
  const category = categories.find(({ id }) => id === expense.categoryId)
  const title = expense.vendor || expense.description || t('accounting.detail.title', 'Expense')
  const money = (amount: number, currency: string) => `${formatSum(amount, locale)} ${currencyUnit(currency)}`

  // Errors end here: they are logged and shown, and the promise resolves. Callers therefore need
  // no catch, but can't tell from it whether the answer arrived.
  const answer = async (next: StatusName) => {
    try {
      await answerCrewCost(cost, next)
      showToast({
        type: 'success',
        message: `${title}: ${expenseStatusName(next, locale)}`,
        topic: 'crew-cost',
      })
    } catch (error) {
      reportWarn({ message: 'An answer did not arrive', error, source: 'CrewCostPage' })
      const message = t(
        'expenses.crew.notAnswered',
        'Your answer did not arrive. Check your connection, and whether this expense has changed.',
      )
      showToast({ type: 'error', message, topic: 'crew-cost' })
    }
  }
  // Without any open step, next is undefined and others is empty, so the page has neither a main
  // action nor a menu.
  const [next, ...others] = nextStepsOf(expense)
  // Going back to draft means returning the cost to whoever handed it in, so it has a name of its
  // own here; other steps are named by where they lead and the present status.
  const nameOf = (step: StatusName) =>
    step === 'draft' ? t('expenses.crew.return', 'Return') : stepName(step, status)
  // Spreading a falsy value adds no keys, so the actions are held back just while there is a
  // reason.
  const blocked = offlineReason && { disabledReason: offlineReason }
  // The meaning holds the id and the status, so it differs between two costs even where the label
  // reads the same.
  usePageExport({
    next: next && {
      label: nameOf(next.status),
      meaning: `${expense.id} ${status}`,
      icon: CircleCheck,
      run: () => answer(next.status),
      ...blocked,
    },
  })
  const [isReturning, setReturning] = useState(false)
  // The menu drops the promise of its items, so this flag keeps it busy and its items disabled
  // while an answer is under way. It is sure to be cleared, as answer doesn't reject.
  const answerByMenu = async (next: StatusName) => {
    setReturning(true)
    await answer(next)
    setReturning(false)
  }
  const menu = others.length > 0 && (
    <MoreMenu
      busy={isReturning}
      items={others.map((step) => ({
        label: nameOf(step.status),
        icon: Undo2,
        onSelect: () => void answerByMenu(step.status),
        disabled: isReturning,
        ...blocked,
      }))}
    />
  )
  useTopLine({ title, subtitle: name, parent })

  // An amount of 0 leaves its line out below, as an empty value does.
  const meals = paidWithWeeks(row)
  // The way is the start of the first leg and then the end of each: legs from A to B and from B to
  // C give A → B → C. Where a later leg starts is not shown, and missing places are dropped.
  const places = [travel?.legs?.[0]?.from, ...(travel?.legs ?? []).map(({ to }) => to)].filter(Boolean)
  // Lines with an empty or undefined value are left out when this is drawn, so a condition here
  // decides whether a line appears. The euro line needs a foreign currency and a known amountEur:
  // 100 USD with an amountEur of 92 shows both sums, 100 EUR just the total. Labels serve as keys,
  // so no two may be equal.
  const facts: readonly [string, string | undefined][] = [
    [t('expenses.field.total', 'Total with VAT'), money(amountOriginal, currencyOriginal)],
    [t('expenses.crew.withWeeks', 'Paid with the timesheet'), meals ? money(meals, 'EUR') : ''],
    ['€', currencyOriginal === 'EUR' || amountEur === undefined ? '' : money(amountEur, 'EUR')],
    [t('expenses.field.date', 'Date'), formatDate(expense.occurredAt)],
    [t('expenses.field.vendor', 'Vendor'), expense.vendor],
    [t('expenses.field.category', 'Category'), getCategoryName(category, locale)],
    [t('expenses.field.description', 'What for'), expense.description],
    [t('expenses.field.number', 'Receipt number'), expense.receiptNumber],
    [t('expenses.crew.trip', 'Trip'), travel && formatDateSpan(travel.startAt, travel.endAt)],
    [t('expenses.crew.way', 'Way'), places.join(' → ')],
  ]
  return (
    <div className="expense-page">
      <SeoHead title={title} />
      <header className="head">
        {isWide && <h1 className="clip">{title}</h1>}
        <ExpenseStatus expense={expense} isAlone />
        <span className="grow" />
        <HeadActions menu={menu} />
      </header>
      <div className="sides">
        {/* Read anew when another receipt was handed in, or when it arrives. */}
        <ReceiptView
          key={row.receipt_version}
          model={{ expense, isDraft: false }}
          // It was in the cloud. Whoever handed it in may have deleted it there, and no other one takes its place.
          whyAway={
            row.receipt_version
              ? t(
                  'expenses.crew.receiptAway',
                  'The receipt can’t be reached now. If it stays away, ask {name} for a copy.',
                  { name },
                )
              : undefined
          }
        />
        <div className="form">
          <div className="ui-card">
            <section>
              <h2>{t('expenses.crew.from', 'From {name}', { name })}</h2>
              <Facts>
                {facts.map(
                  ([label, value]) =>
                    value && (
                      <li key={label}>
                        <span className="muted">{label}</span>
                        <span>{value}</span>
                      </li>
                    ),
                )}
              </Facts>
            </section>
            <p>
              {project ? (
                <ButtonLink size="sm" icon={FolderOpen} to={`/project/${project.id}?tab=budget`}>
                  {project.name}
                </ButtonLink>
              ) : (
                row.project_name
              )}
            </p>
            <ExpenseHistory expense={expense} />
          </div>
        </div>
      </div>
    </div>
  )
}
