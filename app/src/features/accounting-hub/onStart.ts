/*
 * Runs at startup and again with the clock to warn small businesses that near the income limit,
 * and to complete the first company's settings. Two settings steer the warning: one holds the day
 * of the last look, the other the news already told. The cheap checks come first, and records and
 * code are loaded only when a small business is found.
 */
import { fillFirstCompany, followOldDetails, getCompanies, getIssuer, isOfTaxpayer } from '@/core/companies'
import { getLoaded, loadRecords } from '@/core/records'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { bankTransactions } from '@/data/records/bankTransactions'
import { cashBookEntries } from '@/data/records/cashBookEntries'
import { invoices } from '@/data/records/invoices'
import { subscribeToClock } from '@/shared/hooks/ui/useNow'
import { reportWarn } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'
import { toIsoDay } from '@/shared/utils/dates'

const settingKey = 'income_looked_through'
/** What was told already: in the bell it stands only as long as its news is fresh. */
const toldKey = 'income_told'

/** Tells small businesses once a day at most how near they are to charging VAT. All income is read for it, so it is seldom. */
async function look(): Promise<void> {
  const today = toIsoDay()
  // A hidden tab leaves the day unmarked, so a later tick can still do the work once the tab is
  // visible.
  if (document.hidden || getSetting(settingKey, '') === today) return
  const { isMultiCompanyEnabled, companies, defaultCompanyId } = getCompanies()
  const ids = isMultiCompanyEnabled
    ? companies.flatMap(({ id, archivedAt }) => (archivedAt ? [] : id))
    : [defaultCompanyId]
  // Those that count together are told once.
  const small = ids
    .filter((companyId) => getIssuer({ companyId }).isSmallBusiness)
    .filter(
      (companyId, place, all) =>
        all.findIndex((other) => isOfTaxpayer({ companyId })({ companyId: other })) === place,
    )
  if (!small.length) return
  // Marked before the first await, so that a clock tick during loading does not start a second
  // look. A look that fails after this point is not repeated until another day.
  setSetting(settingKey, today)
  await Promise.all(
    [invoices, bankTransactions, bankTransactionLinks, cashBookEntries].map((kind) => loadRecords(kind)),
  )
  const [{ incomeLimitOn }, { notifyIncomeLimit }] = await Promise.all([
    import('@/data/accounting/overview'),
    import('@/data/notifications/factories'),
  ])
  // One company after the other, since each round reads and extends the same list of told news.
  for (const companyId of small) {
    const isOwn = isOfTaxpayer({ companyId })
    const limit = incomeLimitOn(today, {
      invoices: getLoaded(invoices).filter(isOwn),
      cashBookEntries: getLoaded(cashBookEntries).filter(isOwn),
      bankTransactions: getLoaded(bankTransactions),
      bankTransactionLinks: getLoaded(bankTransactionLinks),
      expenses: [],
      expenseCategories: [],
      isSmallBusiness: true,
      country: getIssuer({ companyId }).vatStatus.country,
    })
    if (!limit) continue
    // The same company is told again only when the year or the step changes.
    const news = `${companyId} ${limit.year} ${limit.step}`
    const told = getSetting<string[]>(toldKey, [])
    if (told.includes(news)) continue
    await notifyIncomeLimit(limit, companyId)
    // Stored only after the notification went through; if that throws, this news is not marked as
    // told.
    setSetting(toldKey, [...told, news])
  }
}

export default function tellOfIncome(): void {
  const start = () => {
    // Both tasks catch their own errors, so one that fails neither stops the other nor leaves an
    // unhandled rejection.
    void look().catch((error: unknown) =>
      reportWarn({ message: 'The income was not looked through', error, source: 'tellOfIncome' }),
    )
    void fillFirstCompany().catch((error: unknown) =>
      reportWarn({ message: 'The first company may lack settings', error, source: 'fillFirstCompany' }),
    )
  }
  start()
  followOldDetails()
  subscribeToClock(start)
}
