/*
 * Puts all fields of one item into a dialog, for a new item as well as a stored one. useDraft
 * holds the values and faults, and the field groups read and write them through the shared item,
 * set and field. A stored item saves its changes by itself, while a new one is added as a whole
 * and its id reported through onCreated. In both cases photos are sent after the record has been
 * written. The figures at the side are worked out from the draft, so they follow what is being
 * typed.
 */
import { useMemo } from 'react'
import { addOwnedGear, updateOwnedGear } from '@/core/owned-gear'
import { sendGearPhotos } from '@/core/owned-gear/photos'
import { useRecord } from '@/core/records'
import { getReplacementValue } from '@/data/insurance'
import { depreciationOf, mostUnits, ownedGearTitle, withUnitCount } from '@/data/owned-gear'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { FormDialog, Slate, SlateCell, Stepper, TextArea, TextField } from '@/shared/components'
import { Fold } from '@/shared/components/Fold'
import { ItemSharing } from '@/shared/components/gear-sharing/ItemSharing'
import { gearCategoryIn, useDevicesById } from '@/shared/hooks/device/useListedGear'
import { type Faults, useDraft } from '@/shared/hooks/forms/useDraft'
import { getCurrencySign } from '@/shared/utils/currency'
import { formatAmount } from '@/shared/utils/readAmount'
import { CategoryField } from './CategoryField'
import { ComponentFields } from './ComponentFields'
import { ConditionFields } from './ConditionFields'
import { LinkedExpenses } from './LinkedExpenses'
import { MaintenanceFields } from './MaintenanceFields'
import { NameField } from './NameField'
import { PhotoField } from './PhotoField'
import { PolicyFields } from './PolicyFields'
import { UnitFields } from './UnitFields'
import { CustomsFields, RateFields, ValueFields } from './ValueFields'
import { WearLog } from './WearLog'
import './GearEditor.css'

interface GearEditorProps {
  /** An item without an id is a new one. */
  item: Partial<OwnedGearItem>
  /**
   * Called once the new item has its id, and not at all if nothing was added.
   */
  onCreated: (id: string) => void
  onClose: () => void
}

/**
 * Fields that must not be negative. Their names matter too: hasBadRate picks the rental prices
 * among them by a pattern.
 */
const amounts = [
  'purchase_price',
  'replacement_value',
  'custom_rental_rate_day',
  'custom_rental_rate_week',
  'custom_rental_rate_month',
  'list_price_per_day',
  'list_price_per_week',
  'list_price_per_month',
] as const

/** A part without a name is one that nobody has written yet. */
const fieldsOf = (values: Partial<OwnedGearItem>): Partial<OwnedGearItem> =>
  values.components?.some(({ name }) => !name.trim())
    ? { ...values, components: values.components.filter(({ name }) => name.trim()) }
    : values

/** One item with all that its owner knows of it. What stands already saves itself. */
export function GearEditor({ item: opened, onCreated, onClose }: GearEditorProps) {
  const { t, locale } = useTranslation()
  const devices = useDevicesById()
  // A new item has no id and is looked up by an empty one. Whether a record is found decides below
  // between adding and updating.
  const stored = useRecord(ownedGear, opened.id ?? '')
  const form = useDraft<Partial<OwnedGearItem>, Partial<OwnedGearItem>>(stored ?? opened, {
    name: 'ownedGear',
    savesItself: Boolean(stored),
    fieldsOf,
    // The name is checked on the title, which also takes the device into account, so an item may
    // do without a label of its own if the device supplies one.
    check: (values) => {
      const faults: Faults<Partial<OwnedGearItem>> = {}
      if (!ownedGearTitle({ id: '', ...values }, devices.get(values.device_library_item_id ?? '')).trim())
        faults.label = t('ownedGear.needsName', 'Write the name: everything else can wait.')
      for (const field of amounts) {
        // An amount that is null or missing counts as 0 and passes.
        if ((values[field] ?? 0) < 0) faults[field] = t('ownedGear.negative', 'An amount can’t be below 0.')
      }
      return faults
    },
    // A stored item uses the changes, a new one the whole set of values.
    save: (changes, whole) => {
      if (stored) {
        // An empty set of changes is not written, so saving without an edit leaves the record
        // alone.
        if (Object.keys(changes).length) updateOwnedGear([stored.id], changes)
        // Sent only if the parts are among the changes, and after the update that stores them.
        // Nobody waits for the sending, so it doesn't hold up the save.
        if (changes.components) void sendGearPhotos()
        return
      }
      // Takes a list and returns one, hence the brackets on both sides. An empty result ends the
      // save without reporting an id.
      const [added] = addOwnedGear([whole])
      if (!added) return
      onCreated(added.id)
      void sendGearPhotos()
    },
  })
  const { field, set } = form
  // Fills in an empty id so that the field groups can work with a complete item; a real id in the
  // values overrides it. The memo keeps the same object while the values are unchanged, on which
  // the memoized link choices in ComponentFields depend.
  const item = useMemo((): OwnedGearItem => ({ id: '', ...form.values }), [form.values])
  const device = devices.get(item.device_library_item_id ?? '')
  const parts = { item, set, field }
  const sign = getCurrencySign(locale)
  // True if a rental or list price is negative; purchase price and replacement value don't match
  // the pattern. It is also the key of the pricing fold, so a change mounts the fold anew and it
  // opens for the fault.
  const hasBadRate = amounts.some((name) => /rate|list/.test(name) && form.faults[name])
  // Null, undefined and 0 all show a dash without a currency sign.
  const amount = (caption: string, value: number | null | undefined) => (
    <SlateCell caption={caption} unit={value ? sign : undefined}>
      {value ? formatAmount(value, locale) : '–'}
    </SlateCell>
  )
  // The title comes from the stored record and not from the draft. The quantity falls back from
  // quantity_total to quantity and then to 1, and a new count passes through withUnitCount instead
  // of being set directly. Insurance appears only once the item is stored.
  return (
    <FormDialog
      form={form}
      className="gear-editor"
      width={1080}
      keepsKeyboardClosed={Boolean(stored)}
      title={stored ? ownedGearTitle(stored, device) : t('ownedGear.add', 'Add gear')}
      onClose={onClose}
    >
      <div className="sides">
        <div className="main">
          <div className="head">
            <NameField {...parts} device={device} autoFocus={!stored} />
            <CategoryField
              item={item}
              device={device}
              onChange={(slug) => set({ category_override: slug })}
            />
            <Stepper
              label={t('ownedGear.quantity', 'Quantity')}
              value={item.quantity_total ?? item.quantity ?? 1}
              max={mostUnits}
              onChange={(quantity) => set((values) => withUnitCount({ id: '', ...values }, quantity))}
            />
          </div>
          <UnitFields {...parts} />
          <ValueFields {...parts} />
          <ComponentFields {...parts} />
          {/* A closed part would hide what is wrong in it. */}
          <Fold
            key={String(hasBadRate)}
            title={t('ownedGear.rentalPricing', 'Rental pricing')}
            isOpen={hasBadRate}
          >
            <RateFields {...parts} />
          </Fold>
          <Fold
            title={t('ownedGear.maintenanceTitle', 'Maintenance')}
            isOpen={item.maintenance_schedule?.some(({ completed }) => !completed)}
          >
            <MaintenanceFields {...parts} />
          </Fold>
          {stored && (
            <Fold title={t('ownedGear.insurance', 'Insurance')}>
              <PolicyFields item={item} name={ownedGearTitle(stored, device)} />
            </Fold>
          )}
          <Fold title={t('ownedGear.customs', 'Customs and labels')}>
            <CustomsFields {...parts} />
          </Fold>
        </div>
        <div className="side">
          <PhotoField {...parts} />
          <Slate>
            {amount(t('ownedGear.replacement', 'Replacement'), getReplacementValue(item, devices))}
            {amount(t('ownedGear.paid', 'Paid'), item.purchase_price)}
            {amount(t('ownedGear.currentValue', 'Current value'), depreciationOf(item).currentValue)}
          </Slate>
          <ConditionFields {...parts} category={gearCategoryIn(item, device)} />
          <WearLog {...parts} />
          <LinkedExpenses itemId={item.id} />
          <ItemSharing itemId={stored?.id} />
          <TextField label={t('ownedGear.details', 'Details on gear lists')} {...field('details')} />
          <TextArea label={t('ownedGear.notes', 'Notes')} {...field('notes')} />
        </div>
      </div>
    </FormDialog>
  )
}
