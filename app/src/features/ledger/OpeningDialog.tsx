import { dayNumber } from '@common/wallTime'
import { useMemo } from 'react'
import { useCompanyScope, useIssuer } from '@/core/companies'
import { beginBooks } from '@/core/ledger'
import { useRecords } from '@/core/records'
import { accounts } from '@/data/accounting'
import {
  deriveEroeffnungsbilanz,
  fiscalYearOf,
  longestSpread,
  moneyHeldAt,
  openingBalancesAt,
  transitionGain,
} from '@/data/accounting/ledger'
import { bankAccounts } from '@/data/records/bankAccounts'
import { cashRegisters } from '@/data/records/cashRegisters'
import { fixedAssets } from '@/data/records/fixedAssets'
import { ownedGear } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { FormDialog, Select } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { Facts } from '@/shared/components/Facts'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { showToast } from '@/shared/services/showToast'
import { formatSum } from '@/shared/utils/readAmount'
import type { Ledger } from './useLedger'

interface OpeningDialogProps {
  ledger: Pick<Ledger, 'money' | 'companyId' | 'today' | 'beginning'>
  onClose: () => void
}

const longestYear = 366

/** Begins double-entry books: asks what the company had on its first day. */
export function OpeningDialog({ ledger, onClose }: OpeningDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  const { money, companyId, today, beginning } = ledger
  const { scope } = useCompanyScope()
  const hasShares = ['gmbh', 'ug'].includes(useIssuer().legalForm?.toLowerCase() ?? '')
  const gear = useRecords(ownedGear)
  const noted = useRecords(fixedAssets)
  const accountsOfBank = useRecords(bankAccounts)
  const tills = useRecords(cashRegisters)
  const amount = (value: number) => `${formatSum(value, locale)} €`
  const known = (account: string): number | null =>
    beginning?.balances.find(({ number }) => number === account)?.saldo ?? null
  const form = useDraft(
    {
      start: beginning?.year.start ?? `${today.slice(0, 4)}-01-01`,
      end: beginning?.year.end ?? `${today.slice(0, 4)}-12-31`,
      bank: known(accounts.bank),
      kasse: known(accounts.cash),
      // The amounts are what the records say, until somebody corrects them.
      forderungen: known(accounts.receivables),
      verbindlichkeiten: known(accounts.payables),
      umsatzsteuer: known(accounts.vatPayments),
      stammkapital: known(accounts.capital),
      yearsOfGain: String(beginning?.year.transition?.years ?? 1),
    },
    {
      name: 'ledgerOpening',
      check: ({ start, end, stammkapital }) => ({
        stammkapital:
          hasShares &&
          !((stammkapital ?? 0) > 0) &&
          t('ledger.opening.needsShares', 'The articles of the company name it.'),
        start: !start && t('ledger.opening.needsStart', 'Choose the first day.'),
        end:
          !(end > start && dayNumber(end) - dayNumber(start) < longestYear) &&
          t('ledger.opening.wrongEnd', 'A fiscal year lasts twelve months at most.'),
      }),
      save: () => {
        beginBooks(fiscalYear, inputs, companyId, Number(values.yearsOfGain))
        showToast({ type: 'success', message: t('ledger.opening.done', 'The books have begun') })
      },
    },
  )
  const { field, values } = form
  const fiscalYear = beginning?.year ?? fiscalYearOf(companyId, values)
  const found = useMemo(
    () => openingBalancesAt({ ...money, ownedGear: scope(gear), fixedAssets: scope(noted) }, values.start),
    [money, gear, noted, scope, values.start],
  )
  const held = useMemo(
    () =>
      moneyHeldAt(
        { ...money, bankAccounts: scope(accountsOfBank), cashRegisters: scope(tills) },
        values.start,
      ),
    [money, accountsOfBank, tills, scope, values.start],
  )
  const bank = values.bank ?? held.bank
  const kasse = values.kasse ?? held.kasse
  const inputs = {
    ...found,
    bank: bank ?? 0,
    kasse: kasse ?? 0,
    forderungen: values.forderungen ?? found.forderungen,
    verbindlichkeiten: values.verbindlichkeiten ?? found.verbindlichkeiten,
    umsatzsteuer: values.umsatzsteuer ?? found.umsatzsteuer ?? 0,
    ...(hasShares && { stammkapital: values.stammkapital ?? 0 }),
  }
  const opened = deriveEroeffnungsbilanz(inputs, { companyId, fiscalYear })
  const gain = transitionGain(inputs)
  return (
    <FormDialog
      form={form}
      title={
        beginning
          ? t('ledger.settings.opening', 'Opening balance')
          : t('ledger.opening.title', 'Begin double-entry books')
      }
      description={t(
        'ledger.opening.text',
        'The opening balance says what the company has and owes on its first day with a Bilanz.',
      )}
      action={beginning ? undefined : t('ledger.opening.save', 'Begin')}
      onClose={onClose}
    >
      <FieldGrid>
        <DayField
          label={t('ledger.opening.start', 'First day of the books')}
          {...field('start')}
          disabled={!!beginning}
        />
        <DayField
          label={t('ledger.opening.end', 'Last day of that year')}
          {...field('end')}
          disabled={!!beginning}
        />
        <AmountField
          label={t('ledger.opening.bank', 'In the bank')}
          suffix="€"
          {...field('bank')}
          value={bank}
        />
        <AmountField
          label={t('ledger.opening.cash', 'In the till')}
          suffix="€"
          {...field('kasse')}
          value={kasse}
        />
        <AmountField
          label={t('ledger.opening.receivables', 'Customers owe')}
          suffix="€"
          {...field('forderungen')}
          value={inputs.forderungen}
        />
        <AmountField
          label={t('ledger.opening.payables', 'Owed to suppliers')}
          suffix="€"
          {...field('verbindlichkeiten')}
          value={inputs.verbindlichkeiten}
        />
        <AmountField
          label={t('ledger.opening.vat', 'VAT owed to the tax office')}
          hint={t(
            'ledger.opening.vatHint',
            'With that of unpaid invoices, less what you have paid. Below 0 the office owes you.',
          )}
          suffix="€"
          {...field('umsatzsteuer')}
          value={inputs.umsatzsteuer}
        />
        {hasShares && (
          <AmountField
            label={t('ledger.opening.shares', 'Share capital (Stammkapital)')}
            suffix="€"
            {...field('stammkapital')}
          />
        )}
        {gain > 0 && (
          <Select
            label={t('ledger.opening.spread', 'Tax the gain of the change')}
            options={[1, 2, longestSpread].map((years) => ({
              value: String(years),
              label: tPlural('ledger.opening.years', years, {
                one: 'all in the first year',
                other: 'over {count} years',
              }),
            }))}
            {...field('yearsOfGain')}
          />
        )}
      </FieldGrid>
      <Facts>
        {inputs.anlagevermoegen.map(({ accountNumber, name, amount: value }) => (
          <li key={accountNumber}>
            <span>
              {accountNumber} {name}
            </span>
            <span>{amount(value)}</span>
          </li>
        ))}
        <li>
          <span>{t('ledger.opening.capital', 'Own capital')}</span>
          <b>{amount(opened.eigenkapital)}</b>
        </li>
        <li>
          <span>
            {gain < 0
              ? t('ledger.opening.loss', 'Loss of the change, counts at once')
              : t('ledger.opening.gain', 'Gain of the change')}
          </span>
          <span>{amount(gain)}</span>
        </li>
      </Facts>
    </FormDialog>
  )
}
