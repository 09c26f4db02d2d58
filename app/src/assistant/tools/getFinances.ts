import { z } from 'zod'
import { getCompanies } from '@/core/companies'
import { readMoneyBooks } from '@/core/ledger/books'
import { getLoaded } from '@/core/records'
import {
  buildCategoryBreakdown,
  buildOverviewSummary,
  computeOpenReceivables,
} from '@/data/accounting/overview'
import { belongsToCompany } from '@/data/companies'
import { lacksRate, turnoverOf } from '@/data/invoices'
import { filterQuotes, worthByCurrency } from '@/data/quotes'
import { customerQuotes } from '@/data/records/customerQuotes'
import type { Invoice } from '@/data/records/invoices'
import { getLocale, translate } from '@/i18n'
import { toIsoDay } from '@/shared/utils/dates'
import { lockedError } from '../account/accountRows'
import { defineTool } from '../defineTool'
import { checkOrder, day } from '../records/pages'

const money = ['invoices', 'expenses', 'customerQuotes', 'bankTransactions']

export default defineTool({
  title: 'Read the finances',
  description:
    'What was invoiced, received and spent in a period, by category of cost, the largest first, and what quotes and invoices are open today. All sums are in euros unless they name a currency, with VAT. For single papers use "find".',
  input: z.strictObject({ from: day, to: day }),
  output: z.object({
    companies: z.array(
      z.object({
        company: z.string().optional(),
        invoiced: z.number().describe('Invoices dated in the period'),
        received: z.number().describe('Money that came in'),
        spent: z.number().describe('Money that went out, as far as it lowers the profit'),
        profit: z.number(),
        openInvoices: z.number().describe('What customers owe today'),
        openQuotes: z.object({
          count: z.number(),
          worth: z.number().describe('Of those in euros'),
          otherCurrencies: z.array(z.object({ currency: z.string(), worth: z.number() })).optional(),
        }),
        costs: z.array(z.object({ category: z.string(), amount: z.number() })),
        notCounted: z
          .array(z.string())
          .optional()
          .describe('Invoices in other currencies of which the user has yet to enter the exchange rate'),
      }),
    ),
  }),
  run: (period, { account }) =>
    account.read(async () => {
      checkOrder(period.from, period.to)
      if (account.lockedKinds().some((key) => money.includes(key))) throw lockedError()
      const { isMultiCompanyEnabled, companies, defaultCompanyId } = getCompanies()
      const owners = isMultiCompanyEnabled ? companies : [null]
      return {
        companies: await Promise.all(
          owners.map(async (company) => {
            const id = company?.id ?? null
            const books = await readMoneyBooks(id)
            const { income, expenses, netProfit } = buildOverviewSummary(period, books)
            const quotes = getLoaded(customerQuotes).filter(
              (quote) => !id || belongsToCompany(quote, id, defaultCompanyId),
            )
            const open = filterQuotes(quotes, { statusFilter: 'pending,sent' }, toIsoDay())
            const worths = worthByCurrency(open)
            const otherCurrencies = worths.filter(({ currency }) => currency !== 'EUR')
            const isIn = ({ invoiceDate = '', deleted }: Invoice) =>
              !deleted && invoiceDate >= period.from && invoiceDate <= period.to
            const withoutRate = books.invoices.filter(lacksRate)
            return {
              ...(company?.name && { company: company.name }),
              invoiced: turnoverOf(books.invoices.filter(isIn)),
              received: income,
              spent: expenses,
              profit: netProfit,
              openInvoices: computeOpenReceivables(books.invoices).openTotal,
              openQuotes: {
                count: open.length,
                worth: worths.find(({ currency }) => currency === 'EUR')?.worth ?? 0,
                ...(otherCurrencies.length && { otherCurrencies }),
              },
              costs: buildCategoryBreakdown(period, books, {
                locale: getLocale(),
                uncategorizedLabel: translate('accountingHub.uncategorized', 'Without a category'),
                disposalsLabel: translate('accountingHub.disposals', 'Sold or scrapped assets'),
              }).map(({ label, amount }) => ({ category: label, amount })),
              ...(withoutRate.length && {
                notCounted: withoutRate.map(({ id: invoiceId, invoiceNumber }) => invoiceNumber || invoiceId),
              }),
            }
          }),
        ),
      }
    }),
})
