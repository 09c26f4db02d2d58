import { useMemo, useState } from 'react'
import { isInBooksOf, useCompanies, useIssuer } from '@/core/companies'
import {
  billableExpense,
  linesOfProject,
  linkExpenses,
  useBilled,
  useBillingRecords,
  withMoreLines,
} from '@/core/invoices'
import { useLoaded } from '@/core/records'
import {
  currencyOfExpense,
  expenseToInvoiceLine,
  filterExpensesForPicker,
  type PaperWords,
} from '@/data/invoices'
import { inPaperLanguage } from '@/data/pdf/paperTexts'
import { expenses } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Checkbox, FormDialog, SearchField } from '@/shared/components'
import { BilledMark, formatSum } from '@/shared/components/sales'
import { formatDate } from '@/shared/utils/dates'
import type { InvoiceModel } from '../editor/useInvoiceModel'
import '@/shared/components/sales/SourceGroup.css'

const shownAtOnce = 100

/** Bills on what the company of the invoice has spent for a customer, whichever project it belongs to. */
export function ExpensePicker({ model, onClose }: { model: InvoiceModel; onClose: () => void }) {
  const { t, tPlural, locale } = useTranslation()
  const { invoice, editLines } = model
  const { taxRate, vatStatus, ...issuer } = useIssuer(invoice)
  const { currency = 'EUR', customerSnapshot } = invoice
  const spent = useLoaded(expenses)
  const { sheets } = useBillingRecords()
  const companies = useCompanies()
  const { companyId } = invoice
  const all = useMemo(
    () =>
      spent
        .filter(isInBooksOf({ companyId }, companies))
        .flatMap((expense) => billableExpense(expense, sheets) ?? []),
    [spent, sheets, companyId, companies],
  )
  const billed = useBilled()
  const [search, setSearch] = useState('')
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set())
  const found = useMemo(() => filterExpensesForPicker(all, { search }), [all, search])
  const lineOf = (expense: (typeof all)[number], paper?: PaperWords) =>
    expenseToInvoiceLine(expense, { currency, taxRate, vatStatus, paper })
  const add = async () => {
    const language = customerSnapshot?.customerLanguage ?? issuer.language
    const lines = await inPaperLanguage(language, (inPaper) =>
      all
        .filter(({ id }) => chosen.has(id))
        .flatMap((expense) =>
          linesOfProject(
            [lineOf(expense, { t: inPaper, locale: language })],
            expense.linkedProjectId,
            invoice,
          ),
        ),
    )
    editLines((before) => withMoreLines(before, lines))
    linkExpenses([...chosen], invoice.id)
    return true
  }
  return (
    <FormDialog
      form={{ isChanged: false, submit: add }}
      title={t('invoices.sources.expenseTitle', 'Add expenses')}
      action={tPlural('invoices.sources.add', chosen.size, { one: 'Add {count}', other: 'Add {count}' })}
      disabledReason={chosen.size ? undefined : t('invoices.sources.none', 'Choose something first')}
      onClose={onClose}
    >
      <SearchField
        label={t('invoices.sources.findExpense', 'Shop, text, receipt number')}
        value={search}
        onChange={setSearch}
      />
      <section className="invoice-source">
        {found.length ? (
          <ul>
            {found.slice(0, shownAtOnce).map((expense) => {
              const { id, vendor, description, occurredAt } = expense
              const on = billed.get(`expense:${id}`)?.on[0]
              const own = currencyOfExpense(expense, currency)
              return (
                <li key={id}>
                  <Checkbox
                    className="grow"
                    checked={chosen.has(id)}
                    disabled={!!on || own !== currency}
                    onChange={(isOn) => {
                      const next = new Set(chosen)
                      if (isOn) next.add(id)
                      else next.delete(id)
                      setChosen(next)
                    }}
                  >
                    <span className="grow clip">
                      {[formatDate(occurredAt), vendor].filter(Boolean).join('  ')}
                      {description && <small> {description}</small>}
                    </span>
                  </Checkbox>
                  {on && <BilledMark paper={on} />}
                  {!on && own !== currency && (
                    <span className="muted">
                      {t('invoices.sources.inCurrency', 'In {currency}', { currency: own })}
                    </span>
                  )}
                  <b className="figure">{formatSum(lineOf(expense).lineNet ?? 0, locale)}</b>
                </li>
              )
            })}
          </ul>
        ) : (
          <p className="muted">{t('invoices.sources.noExpense', 'No expense fits.')}</p>
        )}
      </section>
    </FormDialog>
  )
}
