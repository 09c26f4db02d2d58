/*
 * Shows a dialog that adds a policy to one or more owned things or changes an existing one. A
 * draft holds the fields plus `realValue`, which is not part of a policy: on saving it becomes the
 * cover of things whose value is only estimated, while the others are covered with their own
 * value. One estimated thing on its own is asked for its real value, which is also written into
 * the gear. Several are not asked, and a line below the fields says that their cover stays open.
 */
import { updateOwnedGear } from '@/core/owned-gear'
import { changePolicies } from '@/core/owned-gear/insurance'
import type { InsurancePolicy } from '@/data/insurance'
import { useTranslation } from '@/i18n'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { formatCurrency, getCurrencySign } from '@/shared/utils/currency'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { AmountField } from '../AmountField'
import { DayField } from '../DayField'
import { FormDialog } from '../FormDialog'
import { Select } from '../Select'
import { TextArea, TextField } from '../TextField'
import { policyTypeLabel, policyTypes } from './policyWords'

interface Insured {
  id: string
  name: string
  /** What one unit costs to buy again; null where nobody knows. */
  valueEach: number | null
  /** Whether the value is the catalogue's. No policy covers such a one: the real one is asked for. */
  isEstimated: boolean
}

interface PolicyFormProps {
  /** The things that the policy covers; several get the same new one. */
  entries: readonly Insured[]
  /** The policy that is changed; without it a new one is made. */
  policy?: InsurancePolicy | undefined
  onClose: () => void
}

/**
 * Start of a new draft, and again the base of the stored policy. The amount and the day start as
 * null, which means not known and open-ended, not 0.
 */
const blank = {
  provider: '',
  policy_number: '',
  policy_type: 'all-risk' as InsurancePolicy['policy_type'],
  annual_premium: null as number | null,
  expiry_date: null as string | null,
  notes: '',
}

/** A form for one policy. It covers each item with what it costs to buy again. */
export function PolicyForm({ entries, policy, onClose }: PolicyFormProps) {
  const { t, tPlural, locale } = useTranslation()
  const estimated = entries.filter(({ isEstimated }) => isEstimated)
  // Set only where the form is for exactly one thing and its value is estimated. With two or more
  // it is undefined, since one field could not hold a value for each.
  const [asked] = entries.length === 1 ? estimated : []
  // An existing policy names its draft by its own id, a new one by the things it is for: `a` and
  // `b` give `policy:a,b`.
  const form = useDraft(
    // What is covered already was the real value: nobody is asked for it again.
    { ...(policy ?? blank), realValue: policy?.coverage_amount ?? null },
    {
      name: `policy:${policy?.id ?? entries.map(({ id }) => id).join()}`,
      // Each entry is false or the message for that field. Spaces alone don't count as an insurer
      // or a number, and one of the two is enough. An amount left empty passes, as does 0; -1 does
      // not.
      check: ({ provider, policy_number, annual_premium, realValue }) => ({
        provider:
          !provider.trim() &&
          !policy_number.trim() &&
          t('insurance.needsName', 'Write the insurer or the policy number.'),
        realValue: (realValue ?? 0) < 0 && t('ownedGear.negative', 'An amount can’t be below 0.'),
        annual_premium: (annual_premium ?? 0) < 0 && t('ownedGear.negative', 'An amount can’t be below 0.'),
      }),
      // The first argument holds only what was changed, the second the whole draft. `realValue` is
      // taken out of both, so that it never ends up as a field of the stored policy.
      save: ({ realValue: typed, ...changed }, { realValue, ...whole }) => {
        const now = nowIso()
        // Cover for each thing by its id. With an empty `realValue`, a known value of 1200 gives
        // 1200 and an estimated one of 2900 gives null, so an estimate is never stored as cover.
        // Editing also renews the cover: if the thing now costs 2400, a policy over 2000 is saved
        // with 2400.
        const coverage = new Map(
          entries.map(({ id, valueEach, isEstimated }) => [id, isEstimated ? realValue : valueEach]),
        )
        // Skipped where the value was not touched, was emptied or is 0. Without the look at
        // `typed`, a mere change of the note would write the old cover into the gear as its
        // replacement value.
        if (asked && typed) updateOwnedGear([asked.id], { replacement_value: typed })
        changePolicies([...coverage.keys()], (policies, id) => {
          const coverage_amount = coverage.get(id) ?? null
          if (policy) {
            // Only changed fields are laid over the stored policy, so its other fields, its id and
            // its place in the list stay. Cover and time come last and win.
            return policies.map((other) =>
              other.id === policy.id ? { ...other, ...changed, coverage_amount, updated_at: now } : other,
            )
          }
          // Built anew for each thing, so two things get two policies with the same words but an
          // id and a cover of their own. Id, cover and times stand after the draft so that nothing
          // in it can replace them.
          const added = {
            ...blank,
            ...whole,
            id: generateId(),
            coverage_amount,
            created_at: now,
            updated_at: now,
          }
          return [...policies, added]
        })
      },
    },
  )
  // `set` serves the last day, which needs translating both ways: a stored time is cut to its
  // first ten characters, the day, and an emptied field is stored as null.
  const { field, values, set } = form
  return (
    <FormDialog
      form={form}
      title={policy ? t('insurance.editPolicy', 'Edit policy') : t('insurance.addPolicy', 'Add Policy')}
      summary={entries.length === 1 ? entries[0]?.name : undefined}
      onClose={onClose}
    >
      <TextField label={t('insurance.insurer', 'Insurer')} autoComplete="off" {...field('provider')} />
      <TextField
        label={t('insurance.policyNumber', 'Policy number')}
        autoComplete="off"
        {...field('policy_number')}
      />
      <Select
        label={t('insurance.kind', 'Type')}
        {...field('policy_type')}
        options={policyTypes.map((value) => ({ value, label: policyTypeLabel(t, value) }))}
      />
      <DayField
        label={t('insurance.lastDay', 'Last day')}
        value={values.expiry_date?.slice(0, 10)}
        onChange={(day) => set({ expiry_date: day || null })}
      />
      {asked && (
        <AmountField
          label={t('insurance.replacementValue', 'Replacement value')}
          suffix={getCurrencySign(locale)}
          {...field('realValue')}
          hint={t('insurance.askValue', 'The library estimates {amount}. What does a new one really cost?', {
            amount: formatCurrency(asked.valueEach ?? 0, undefined, { locale, decimals: 0 }),
          })}
        />
      )}
      <AmountField
        label={t('insurance.premium', 'Premium a year')}
        suffix={getCurrencySign(locale)}
        {...field('annual_premium')}
      />
      <TextArea label={t('insurance.notes', 'Notes')} {...field('notes')} />
      {!asked && estimated.length > 0 && (
        <p className="secondary">
          {tPlural('insurance.askValues', estimated.length, {
            one: 'The value of {count} item is only estimated: what is covered stays open until you write the real one into it.',
            other:
              'The values of {count} items are only estimated: what is covered stays open until you write the real ones into them.',
          })}
        </p>
      )}
    </FormDialog>
  )
}
