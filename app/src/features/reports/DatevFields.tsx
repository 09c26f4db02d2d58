/*
 * Draws the DATEV part of the tax form: the two numbers, and the accounts that differ from the
 * usual ones. Neither component has state of its own; both read from and write to the TaxForm they
 * are given. The account map holds just the deviations, so a missing key means the usual account.
 */
import { accountMapOf } from '@/data/datev'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import { Fold } from '@/shared/components/Fold'
import type { TaxForm } from './useTaxForm'
import './ReportFrame.css'

/** The numbers of adviser and client. Both stand on letters of the adviser; DATEV takes no batch without them. */
export function DatevFields({ form: { field } }: { form: TaxForm }) {
  const { t } = useTranslation()
  return (
    <>
      <TextField
        label={t('reports.datev.adviser', 'Adviser number')}
        inputMode="numeric"
        autoComplete="off"
        placeholder="29098"
        {...field('beraterNr')}
      />
      <TextField
        label={t('reports.datev.client', 'Client number')}
        inputMode="numeric"
        autoComplete="off"
        placeholder="55003"
        {...field('mandantNr')}
      />
    </>
  )
}

/** Accounts that an adviser keeps otherwise than the SKR04 has them. An empty field stands for the usual one. */
export function DatevAccounts({ form: { values, set }, isBilanz }: { form: TaxForm; isBilanz: boolean }) {
  const { t } = useTranslation()
  // The type asks for a label for each key of the account map, so a new account without one fails
  // to compile. The order of the keys here is the order of the fields on the page.
  const names: Readonly<Record<keyof TaxForm['values']['accountMap'], string>> = {
    debitorCollective: t('reports.datev.debitors', 'Customers'),
    creditorCollective: t('reports.datev.creditors', 'Suppliers'),
    revenue19: t('reports.datev.revenue', 'Revenue with {rate} % VAT', { rate: 19 }),
    revenue7: t('reports.datev.revenue', 'Revenue with {rate} % VAT', { rate: 7 }),
    revenue0: t('reports.datev.revenueFree', 'Revenue without VAT'),
    revenueReverseCharge: t('reports.datev.revenueAbroad', 'Revenue abroad'),
    kasse: t('reports.datev.cash', 'Cash'),
    expenseDefault: t('reports.datev.expenses', 'Costs without a category'),
    fixedAssets: t('reports.datev.assets', 'Fixed assets'),
  }
  // Called without deviations, this gives the usual accounts. They appear as placeholders only, so
  // they are never mistaken for entered values.
  const usual = accountMapOf()
  return (
    <Fold
      title={t('reports.datev.accounts', 'Your adviser’s own accounts')}
      isOpen={Object.keys(values.accountMap).length > 0}
    >
      {isBilanz && (
        <p className="secondary mb-3">
          {t(
            'reports.datev.accountsText',
            'They count for years with an EÜR. What comes from a journal keeps its accounts.',
          )}
        </p>
      )}
      <div className="reports-fields">
        {(Object.keys(names) as (keyof typeof names)[]).map((name) => (
          <TextField
            key={name}
            label={names[name]}
            inputMode="numeric"
            autoComplete="off"
            placeholder={usual[name] ?? ''}
            value={values.accountMap[name] ?? ''}
            onChange={(text) => {
              // The account is taken out of the map first and put back only if digits remain.
              // Clearing a field thus removes its key instead of storing an empty text, which also
              // matters for the fold above, whose isOpen counts the keys.
              const { [name]: _, ...others } = values.accountMap
              // Anything but digits is dropped and the rest cut to nine: "84 00-1" becomes
              // "84001", and "abc" becomes empty and removes the entry.
              const number = text.replace(/\D/g, '').slice(0, 9)
              set({ accountMap: number ? { ...others, [name]: number } : others })
            }}
          />
        ))}
      </div>
    </Fold>
  )
}
