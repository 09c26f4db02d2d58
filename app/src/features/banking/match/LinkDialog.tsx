import { useMemo, useState } from 'react'
import { linkPayments, openDocuments } from '@/core/banking'
import { useCompanyScope } from '@/core/companies'
import { useOpenFees } from '@/core/dunning'
import { offerUndo, useLoaded } from '@/core/records'
import {
  discountIn,
  isSameIban,
  openCandidates,
  openFeesCandidate,
  partOf,
  rankCandidates,
  rankLinkCandidates,
  type ScoredCandidate,
  unitsFor,
} from '@/data/banking'
import type { BankTransactionLink } from '@/data/records/bankTransactionLinks'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { FormDialog, Notice, SearchField, Segmented, ToggleSwitch } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { formatDate } from '@/shared/utils/dates'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'
import { AskForRate } from './AskForRate'
import { DocumentChoice, DocumentChoices } from './DocumentChoice'

interface LinkDialogProps {
  line: BankTransaction
  /** The part of the payment that no document has taken. */
  rest: number
  onClose: () => void
}

type Tab = BankTransactionLink['entityType']

const mostShown = 12

/** Any open document for a payment, and how much of it belongs there. */
export function LinkDialog({ line, rest, onClose }: LinkDialogProps) {
  const { t, locale } = useTranslation()
  const { scope } = useCompanyScope()
  const allInvoices = useLoaded(invoices)
  const allExpenses = useLoaded(expenses)
  const [tab, setTab] = useState<Tab>(line.amount > 0 ? 'invoice' : 'expense')
  const [query, setQuery] = useState('')
  const [chosen, setChosen] = useState<ScoredCandidate | null>(null)
  const [amount, setAmount] = useState<number | null>(null)
  const [takesSkonto, setTakesSkonto] = useState(true)
  const openFees = useOpenFees()
  const ranked = useMemo(() => {
    const books = { invoices: scope(allInvoices), expenses: scope(allExpenses) }
    const open = openCandidates({ ...openDocuments(), ...books })
    const feesLeft = openFees.map(({ invoice, fees }) => openFeesCandidate(invoice, fees))
    return rankCandidates(line, { ...open, mahnungen: [...open.mahnungen, ...feesLeft] })
  }, [line, scope, allInvoices, allExpenses, openFees])
  const found = useMemo(() => {
    const lists = { invoice: ranked.invoices, expense: ranked.expenses, mahnung: ranked.mahnungen }
    return rankLinkCandidates(lists[tab], query).slice(0, mostShown)
  }, [ranked, tab, query])
  const isChosen = ({ id }: { id: string }) => id === (chosen?.invoiceId ?? chosen?.id)
  const document = tab === 'expense' ? allExpenses.find(isChosen) : allInvoices.find(isChosen)
  const units = document ? unitsFor(line, document) : 1
  // Nobody knows what a payment is in another currency: all of it belongs to its document.
  const share = chosen?.currency === line.currency ? partOf(chosen, { line, rest }, ranked.invoices) : rest
  const allocated = amount ?? (chosen ? share : 0)
  const invoice = tab === 'invoice' && chosen ? allInvoices.find(({ id }) => id === chosen.id) : undefined
  const skonto = chosen ? discountIn(chosen, { line, rest: allocated, invoice }) : 0
  const discount = takesSkonto ? skonto : 0
  const hasOtherIban =
    !!chosen?.customerIban &&
    !!line.counterpartyIban &&
    !isSameIban(chosen.customerIban, line.counterpartyIban)
  const submit = () => {
    if (!chosen || chosen.lacksRate || !(allocated > 0) || allocated > rest) return false
    const isReminder = tab === 'mahnung'
    const changes = linkPayments(
      [
        {
          transactionId: line.id,
          entityType: tab,
          allocatedAmount: allocated,
          entityId: isReminder ? (chosen.invoiceId ?? chosen.id) : chosen.id,
          mahnungIndex: isReminder ? (chosen.mahnungIndex ?? null) : null,
          discountApplied: discount,
          discountKind: discount ? ('skonto' as const) : null,
          matchScore: chosen.matchScore,
          matchReasons: chosen.matchReasons,
        },
      ],
      t('banking.linked', 'Payment linked'),
    )
    offerUndo(t('banking.linked', 'Payment linked'), changes)
    return true
  }
  const unit = currencyUnit(line.currency)
  const money = (value: number) => `${formatSum(value, locale)} ${unit}`
  return (
    <FormDialog
      form={{ isChanged: chosen !== null && !chosen.lacksRate, submit }}
      title={t('banking.linkTitle', 'What was this payment for?')}
      summary={money(rest)}
      action={t('banking.link', 'Link')}
      disabledReason={
        chosen?.lacksRate
          ? t('invoices.rate.give', 'Enter the rate')
          : chosen
            ? undefined
            : t('banking.chooseFirst', 'Choose a document.')
      }
      onClose={onClose}
    >
      <Segmented
        label={t('banking.documents', 'Documents')}
        value={tab}
        onChange={(next) => {
          setTab(next as Tab)
          setChosen(null)
        }}
        segments={[
          { value: 'invoice', label: t('banking.tab.invoices', 'Invoices'), count: ranked.invoices.length },
          { value: 'expense', label: t('banking.tab.expenses', 'Expenses'), count: ranked.expenses.length },
          {
            value: 'mahnung',
            label: t('banking.tab.reminders', 'Reminders'),
            count: ranked.mahnungen.length,
          },
        ]}
      />
      <SearchField
        autoFocus
        label={t('banking.searchDocument', 'Number or name')}
        value={query}
        onChange={setQuery}
      />
      <DocumentChoices>
        {found.map((candidate) => {
          const { id, number, customerName, dueDate } = candidate
          return (
            <DocumentChoice
              key={id}
              candidate={candidate}
              name={number === id ? customerName : number}
              detail={[customerName, dueDate && formatDate(dueDate)].filter(Boolean).join(', ')}
              isChosen={chosen?.id === id}
              onChoose={() => {
                setChosen(candidate)
                setAmount(null)
              }}
            />
          )
        })}
        {!found.length && <p className="p-4 muted">{t('banking.noDocument', 'No open document fits.')}</p>}
      </DocumentChoices>
      {chosen?.lacksRate && <AskForRate candidate={chosen} />}
      {chosen && !chosen.lacksRate && (
        <AmountField
          label={t('banking.allocated', 'Belongs to it')}
          suffix={unit}
          value={allocated}
          error={
            !(allocated > 0 && allocated <= rest) &&
            t('banking.tooMuch', 'There are {amount} left of this payment.', { amount: money(rest) })
          }
          onChange={setAmount}
        />
      )}
      {chosen && !chosen.lacksRate && units === null && (
        <Notice tone="warning">
          {t(
            'banking.notCounted',
            'A payment in {currency} doesn’t settle this document. Mark it as paid yourself.',
            { currency: line.currency },
          )}
        </Notice>
      )}
      {skonto > 0 && (
        <ToggleSwitch
          label={t('banking.withSkonto', 'Write off {amount} as Skonto', { amount: money(skonto) })}
          checked={takesSkonto}
          onChange={() => setTakesSkonto(!takesSkonto)}
        />
      )}
      {hasOtherIban && (
        <Notice tone="warning">
          {t('banking.otherIban', 'This customer has paid from another account before.')}
        </Notice>
      )}
    </FormDialog>
  )
}
