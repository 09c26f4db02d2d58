import { Calculator } from 'lucide-react'
import { useState } from 'react'
import { employerIn, getProjectAccess } from '@/core/collab'
import { useProject } from '@/core/projects'
import { budgetOfQuote, takeBudgetOfQuote } from '@/core/quotes'
import { isOffered, listStatusOf } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Button, ConfirmDialog, Select } from '@/shared/components'
import { formatSum } from '@/shared/components/sales'
import { useToday } from '@/shared/hooks/ui/useToday'
import { getCurrencySign } from '@/shared/utils/currency'
import { formatDate } from '@/shared/utils/dates'

interface BudgetFromQuoteProps {
  projectId: string
  /** The quotes of the project, the one that counts first. */
  quotes: readonly Quote[]
}

/** Plans with what a quote says that people cost, after a question that names each figure. */
export function BudgetFromQuote({ projectId, quotes }: BudgetFromQuoteProps) {
  const { t, locale } = useTranslation()
  const today = useToday()
  const project = useProject(projectId)
  const [isOpen, setIsOpen] = useState(false)
  const [chosenId, setChosenId] = useState('')
  const planned = quotes.filter((quote) => isOffered(quote) && Object.keys(budgetOfQuote(quote)).length > 0)
  const quote = planned.find(({ id }) => id === chosenId) ?? planned[0]
  // What others sell to the owner of a job is no plan of what it costs.
  if (!quote || !project || !getProjectAccess(projectId).canEdit || employerIn(project)) return null
  const labels = { crew: t('billing.line.crew', 'Crew'), travel: t('billing.line.travel', 'Travel') }
  const figures = Object.entries(budgetOfQuote(quote)) as [keyof typeof labels, number][]
  const amountOf = (value: unknown) => `${formatSum(Number(value) || 0, locale)} ${getCurrencySign(locale)}`
  const isSame = figures.every(([key, amount]) => project.budget?.[key] === amount)
  const nameOf = ({ quoteNumber, issueDate = '' }: Quote) =>
    quoteNumber || `${t('quotes.status.draft', 'Draft')}, ${formatDate(issueDate)}`
  const label = t('quotes.budget.take', 'Take the budget from the quote')
  return (
    <>
      <Button icon={Calculator} onClick={() => setIsOpen(true)}>
        {label}
      </Button>
      <ConfirmDialog
        isOpen={isOpen}
        title={label}
        message={
          isSame
            ? t('quotes.budget.same', 'The budget has these figures already.')
            : t('quotes.budget.text', 'These lines are written over. All others stay as they are.')
        }
        confirmText={t('quotes.budget.confirm', 'Take over')}
        onConfirm={() => {
          takeBudgetOfQuote(projectId, quote)
          setIsOpen(false)
        }}
        onCancel={() => setIsOpen(false)}
      >
        {planned.length > 1 && (
          <Select
            label={t('quotes.budget.quote', 'Quote')}
            value={quote.id}
            options={planned.map((one) => ({
              value: one.id,
              label: `${nameOf(one)}${listStatusOf(one, today) === 'accepted' ? ` · ${t('quotes.status.accepted', 'Accepted')}` : ''}`,
            }))}
            onChange={setChosenId}
          />
        )}
        <ul className="grid gap-1">
          {figures.map(([key, amount]) => (
            <li key={key}>
              {labels[key]}: {amountOf(project.budget?.[key])} → <b>{amountOf(amount)}</b>
            </li>
          ))}
        </ul>
      </ConfirmDialog>
    </>
  )
}
