import { mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Expense } from '@/data/records/expenses'
import type { Invoice } from '@/data/records/invoices'
import { seedState } from '../e2e/support/seed'
import { longestFrame } from './support/longestFrame'
import { longestTask } from './support/longestTask'
import { measureChange } from './support/measureChange'
import { ownWork } from './support/ownWork'
import { address, type Figure, median, withBuiltApp } from './support/serve'
import { timeKey } from './support/timeKey'

const names = ['Kranich Verleih', 'Gasthof Zur Schleuse', 'Strom Nord', 'Halligkind Film', 'Wittsander Hof']
const dayOf = (index: number, perDay: number) =>
  new Date(Date.UTC(2026, 11, 20) - Math.floor(index / perDay) * 86_400_000).toISOString().slice(0, 10)
const nameOf = (index: number) => names[index % names.length] as string

/** Ten years of a busy company; every fifth payment still has no document. */
const manyLines = (count: number): BankTransaction[] =>
  Array.from({ length: count }, (_, index) => ({
    id: `line-${index}`,
    userId: 'local',
    accountId: 'account',
    currency: 'EUR',
    source: 'csv' as const,
    bookingDate: dayOf(index, 14),
    valueDate: null,
    amount: (index % 3 ? -1 : 1) * (10 + (index % 900)),
    counterparty: nameOf(index + Math.floor(index / 5)),
    counterpartyIban: null,
    purposeText: `Rechnung ${index} vom Dreh`,
    endToEndId: null,
    providerTxId: null,
    dedupHash: `k0:${index}`,
    createdAt: '',
    updatedAt: '',
    status: index % 5 ? ('matched' as const) : ('unmatched' as const),
  }))
const manyInvoices = (count: number): Invoice[] =>
  Array.from({ length: count }, (_, index) => ({
    id: `invoice-${index}`,
    invoiceNumber: `RE-2026-${index}`,
    status: 'sent',
    total: 100 + index,
    invoiceDate: dayOf(index, 3),
    dueDate: dayOf(index, 3),
    customerSnapshot: { name: nameOf(index) },
  }))
const manyExpenses = (count: number): Expense[] =>
  Array.from({ length: count }, (_, index) => ({
    id: `expense-${index}`,
    status: 'final',
    vendor: nameOf(index),
    amountEur: 10 + index / 10,
    occurredAt: dayOf(index, 10),
  }))

const statement = (count: number): string =>
  [
    'Kontonummer;Buchungsdatum;Valuta;Empfaenger 1;Empfaenger 2;Verwendungszweck;Betrag;Waehrung',
    ...Array.from({ length: count }, (_, index) => {
      const day = dayOf(index, 30).split('-').reverse().join('.')
      return `532;${day};${day};${nameOf(index)};;RE-2026-${index % 3000};${(index % 2 ? '' : '-') + (100 + index)},00;EUR`
    }),
  ].join('\n')

const firstRow = (page: Page) => page.getByRole('row').nth(2)

/** The bank account of a busy decade: opening it, finding a payment, importing a long statement. */
export const run = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    await seedState(page, {
      bankAccounts: [
        {
          id: 'account',
          userId: 'local',
          displayName: 'Giro',
          iban: null,
          bic: null,
          currency: 'EUR',
          openingBalance: 0,
          openingBalanceDate: '2016-01-01',
          syncSource: 'csv',
          status: 'active',
          notes: null,
          accountDuplicateWarningAcknowledgedAt: null,
          createdAt: '',
          updatedAt: '',
        },
      ],
      bankTransactions: manyLines(50_000),
      invoices: manyInvoices(3000),
      expenses: manyExpenses(5000),
    })
    await page.goto('/accounting/banking')
    await firstRow(page).waitFor({ timeout: 60_000 })
    await page.waitForTimeout(8000) // until they rest in the newer form
    const open = () =>
      ownWork(page, async () => {
        await page.goto('/accounting/banking')
        await firstRow(page).waitFor()
      })
    for (let round = 0; round < 2; round++) await open() // After these the browser has kept the compiled code.
    const opened: number[] = []
    for (let round = 0; round < 5; round++) opened.push(await open())
    await page.waitForTimeout(2000)
    const frame = await longestFrame(page)
    await page.evaluate(() => window.scrollTo(0, 0))
    const search = page.getByRole('searchbox')
    await search.focus()
    const keys: number[] = []
    for (const letter of 'schleuse') keys.push(await measureChange(page, () => page.keyboard.type(letter)))
    await search.fill('')
    await page.waitForTimeout(500)
    await firstRow(page).click()
    await page.waitForTimeout(500)
    const ignored: number[] = []
    for (let round = 0; round < 5; round++) {
      ignored.push(await timeKey(page, 'i', ['main'])) // The next payment opens.
      await page.waitForTimeout(500)
    }

    await page.getByRole('button', { name: 'Import bank statement' }).click()
    // From the disk, as people choose it: the page would be busy with taking over the content.
    const file = join(mkdtempSync(join(tmpdir(), 'bank-')), 'a.csv')
    writeFileSync(file, statement(10_000))
    let imported = 0
    const task = await longestTask(page, async () => {
      const start = Date.now()
      await page.locator('.ui-drop input').setInputFiles(file)
      await page.getByRole('button', { name: 'Import 10,000 payments' }).click({ timeout: 60_000 })
      await page.getByText('10,000 payments imported').waitFor({ timeout: 60_000 })
      imported = Date.now() - start
      await page.waitForTimeout(3000)
    })
    return [
      { name: '50,000 bank lines open', value: median(opened), unit: 'ms', target: 1000 },
      { name: 'a keystroke shows what it finds', value: median(keys), unit: 'ms', target: 50 },
      { name: 'an ignored payment leaves the list', value: median(ignored), unit: 'ms', target: 50 },
      { name: 'the longest frame while scrolling', value: frame, unit: 'ms', target: 32 },
      { name: '10,000 lines of a statement are imported', value: imported, unit: 'ms', target: 5000 },
      { name: 'the longest task meanwhile', value: task, unit: 'ms', target: 50 },
    ]
  })
