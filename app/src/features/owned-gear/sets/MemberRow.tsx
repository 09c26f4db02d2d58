/*
 * Draws one member of a set as a row of controls that write to two places. Name and rate go
 * straight to the register through `updateOwnedGear`, while lead, quantity, insurance and removal
 * go to the callbacks, so the parent decides what becomes of them. Without a register item the two
 * fields give way to plain text, but the row can still be counted and removed.
 */
import { ShieldOff, Star } from 'lucide-react'
import { updateOwnedGear } from '@/core/owned-gear'
import { countUnits, getOwnedGearRentalRates } from '@/data/owned-gear'
import type { GearSetItem } from '@/data/records/gearSets'
import { useTranslation } from '@/i18n'
import { DeleteButton, IconButton, Stepper, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { getCurrencySign } from '@/shared/utils/currency'

interface MemberRowProps {
  member: GearSetItem
  /** Undefined once the item is gone from the register. */
  item: ListedGear | undefined
  isLead: boolean
  onLead: () => void
  onQuantity: (quantity: number) => void
  /** Where the set is insured as a whole: whether this member has a row of its own. */
  insuresApart?: { isOn: boolean; onChange: (isOn: boolean) => void } | undefined
  onRemove: () => void
}

/** One item of a set. Its name and rate are those of the register, and change there. */
export function MemberRow({
  member,
  item,
  isLead,
  onLead,
  onQuantity,
  insuresApart,
  onRemove,
}: MemberRowProps) {
  const { t, locale } = useTranslation()
  const name = item?.__title ?? t('ownedGear.sets.gone', 'No longer in the register')
  // The field that a typed rate is written to, which depends on whether the item has pricing of
  // its own. A negative amount is dropped; an emptied field counts as 0 in that test and is
  // written as null.
  const rate = item?.use_custom_pricing ? 'custom_rental_rate_day' : 'list_price_per_day'
  // A missing or zero quantity shows as 1. The upper limit never lies below the present quantity:
  // with 3 units in the register and 5 in the set it is 5, so opening the row doesn't force the
  // number down. An item that is gone has no units to count, so the limit is 999.
  return (
    <div className="component member">
      <IconButton
        icon={Star}
        size="sm"
        pressed={isLead}
        label={t('ownedGear.sets.lead', '{name} stands for the set', { name })}
        onClick={onLead}
      />
      {item ? (
        <>
          <TextField
            className="grow"
            aria-label={t('ownedGear.name', 'Name')}
            value={item.label ?? ''}
            placeholder={name}
            onChange={(label) => updateOwnedGear([item.id], { label })}
          />
          <AmountField
            className="rate"
            aria-label={t('ownedGear.sets.rateOf', 'Rate of {name} a day', { name })}
            placeholder={t('ownedGear.day', 'Day')}
            suffix={getCurrencySign(locale)}
            value={getOwnedGearRentalRates(item).day || null}
            onChange={(amount) => (amount ?? 0) >= 0 && updateOwnedGear([item.id], { [rate]: amount })}
          />
        </>
      ) : (
        <span className="grow secondary">{name}</span>
      )}
      <Stepper
        aria-label={t('ownedGear.quantityOf', 'Quantity of {name}', { name })}
        value={member.quantity || 1}
        max={item ? Math.max(countUnits(item), member.quantity || 1) : 999}
        onChange={onQuantity}
      />
      {insuresApart && (
        <IconButton
          icon={ShieldOff}
          size="sm"
          pressed={insuresApart.isOn}
          label={t('insurance.apart', 'Insure {name} apart from the set', { name })}
          onClick={() => insuresApart.onChange(!insuresApart.isOn)}
        />
      )}
      <DeleteButton label={t('ownedGear.removeComponent', 'Remove {name}', { name })} onDelete={onRemove} />
    </div>
  )
}
