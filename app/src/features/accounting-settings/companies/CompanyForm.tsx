/*
 * Asks for the name and the invoice prefix of a new company and adds it. The draft from useDraft
 * ties the parts together: it holds both values, gets the check and the save, and feeds the dialog
 * and its fields. The hint below the prefix follows the typing, as it works out the number of a
 * first invoice from the current prefix on each render.
 */
import { addCompany, useCompanies } from '@/core/companies'
import { businessYear } from '@/core/invoices'
import { nextNumber } from '@/data/invoices'
import { useTranslation } from '@/i18n'
import { FormDialog, TextField } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'

/** A new company. All else about it stands on its own page of details. */
export function CompanyForm({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  const { companies } = useCompanies()
  const form = useDraft(
    { name: '', prefix: '' },
    {
      name: 'company',
      // A company without a prefix counts as having the empty one, so a blank field clashes with
      // it. Spaces around the typed prefix don't matter, but case does: beside a company with
      // "KV", " KV " is refused and "kv" is not.
      check: ({ name, prefix }) => {
        const twin = companies.find(({ numbering }) => (numbering?.invoice?.prefix ?? '') === prefix.trim())
        return {
          name: !name.trim() && t('accounting.company.needsName', 'Write the name.'),
          // One person's two businesses are one to the tax office: no number may be there twice.
          prefix:
            twin &&
            t('accounting.company.sameNumbers', '{name} begins its numbers in the same way.', {
              name: twin.name ?? '',
            }),
        }
      },
      // Both values are trimmed as in the check, so the prefix that is stored is the one that was
      // compared.
      save: (_, { name, prefix }) => {
        addCompany({ name: name.trim(), numbering: { invoice: { prefix: prefix.trim() } } })
      },
    },
  )
  return (
    <FormDialog
      form={form}
      title={t('accounting.company.add', 'Add company')}
      action={t('accounting.company.add', 'Add company')}
      onClose={onClose}
    >
      <TextField label={t('accounting.company.name', 'Name')} {...form.field('name')} />
      <TextField
        label={t('accounting.company.prefix', 'Invoice numbers begin with')}
        placeholder="KV"
        maxLength={12}
        hint={t('accounting.company.firstNumber', 'The first invoice: {number}', {
          number: nextNumber([], form.values.prefix, businessYear()),
        })}
        {...form.field('prefix')}
      />
    </FormDialog>
  )
}
