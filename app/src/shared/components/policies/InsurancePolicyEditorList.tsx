/*
 * Lists the insurance policies of one owned item or set as sections of facts, with buttons to
 * edit, delete and add. It keeps no state: the policies come in as props, and editing or adding is
 * handed to the caller through `onEdit`. Deleting is done here, through `changePolicies` on the
 * given id, followed by an offer to undo it.
 */
import { Pencil, Plus } from 'lucide-react'
import { changePolicies } from '@/core/owned-gear/insurance'
import { offerUndo } from '@/core/records'
import type { InsurancePolicy } from '@/data/insurance'
import { useTranslation } from '@/i18n'
import { formatCurrency } from '@/shared/utils/currency'
import { formatDate } from '@/shared/utils/dates'
import { Button, IconButton } from '../Button'
import { DeleteButton } from '../DeleteButton'
import { Facts } from '../Facts'
import { policyName, policyTypeLabel } from './policyWords'
import './InsurancePolicyEditorList.css'

interface InsurancePolicyEditorListProps {
  /** Id of the item or the set. */
  id: string
  policies: readonly InsurancePolicy[]
  /** How many units the page speaks of: a policy names what it pays for one. */
  units?: number
  /**
   * Called with a policy to change that one, and with nothing to add a new one.
   */
  onEdit: (policy?: InsurancePolicy) => void
}

/** The policies of one item or set. */
export function InsurancePolicyEditorList({
  id,
  policies,
  units = 1,
  onEdit,
}: InsurancePolicyEditorListProps) {
  const { t } = useTranslation()
  const remove = (policy: InsurancePolicy) => {
    // The policy is dropped by its id and from this one item or set only, so a policy with other
    // ids stays, even under the same name.
    const changes = changePolicies([id], (all) => all.filter((other) => other.id !== policy.id))
    offerUndo(t('insurance.policyDeleted', '{name} deleted', { name: policyName(policy) }), changes)
  }
  // An empty, null or missing value gives no row at all, so the list has no labels without a fact.
  // The policy number is asked for only beside an insurer: without one, the heading shows the
  // number already.
  const fact = (label: string, value: string | null | undefined) =>
    value ? (
      <li>
        <span className="secondary">{label}</span>
        <span>{value}</span>
      </li>
    ) : null
  // Null means that nobody knows the amount and hides the row, while 0 is a known amount and is
  // shown. Cover is kept for one unit: 2900 with 3 units comes in here as 8700.
  const money = (amount: number | null) => (amount === null ? null : formatCurrency(amount))
  return (
    <>
      {policies.map((policy) => (
        <section key={policy.id} className="insurance-policy">
          <div className="line">
            <h3 className="clip">{policyName(policy)}</h3>
            <span className="line">
              <IconButton
                icon={Pencil}
                size="sm"
                label={t('insurance.editPolicy', 'Edit policy')}
                onClick={() => onEdit(policy)}
              />
              <DeleteButton
                label={t('insurance.deletePolicy', 'Delete policy')}
                onDelete={() => remove(policy)}
              />
            </span>
          </div>
          <Facts>
            {policy.provider && fact(t('insurance.policyNumber', 'Policy number'), policy.policy_number)}
            {fact(t('insurance.kind', 'Type'), policyTypeLabel(t, policy.policy_type))}
            {fact(
              t('insurance.covers', 'Covers'),
              money(policy.coverage_amount && policy.coverage_amount * units),
            )}
            {fact(t('insurance.premium', 'Premium a year'), money(policy.annual_premium))}
            {fact(
              t('insurance.lastDay', 'Last day'),
              policy.expiry_date ? formatDate(policy.expiry_date) : t('insurance.openEnded', 'Open-ended'),
            )}
          </Facts>
          {policy.notes && <p className="secondary">{policy.notes}</p>}
        </section>
      ))}
      <section>
        <Button icon={Plus} onClick={() => onEdit()}>
          {t('insurance.addPolicy', 'Add Policy')}
        </Button>
      </section>
    </>
  )
}
