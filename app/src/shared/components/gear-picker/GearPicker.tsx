import { useState } from 'react'
import { conditionOf, isOutOfService, isWorn } from '@/data/owned-gear'
import { useTranslation } from '@/i18n'
import { filterName, useSectionName } from '../DevicePicker/sectionNames'
import { conditionLabel, stateLabel } from '../gearStateWords'
import { Marked } from '../Marked'
import { PickerDialog } from '../PickerDialog'
import { type GearEntry, type GearOffer, limitOf, type PickedGear, useGearPicker } from './useGearPicker'
import { WornGearQuestion } from './WornGearQuestion'

interface GearPickerProps extends GearOffer {
  /** Says the action; "Choose own gear" without one. */
  title?: string
  /** The word on the button that takes what was chosen; "Add" without one. */
  confirmText?: string
  /** Only one item is wanted, and taken with the first press. */
  single?: boolean
  /** Called with the chosen gear, in the order in which it was chosen. The dialog does not close itself. */
  onPick: (gear: PickedGear[]) => void
  onClose: () => void
}

const toPicked = ({ entry, quantity }: { entry: GearEntry; quantity: number }): PickedGear =>
  entry.kind === 'set'
    ? { kind: 'set', name: entry.name, set: entry.set }
    : { kind: 'item', name: entry.name, item: entry.item, quantity }

/**
 * Own gear with its free units, and sets. What is out of service can't be chosen; about what is worn it asks before
 * `onPick` hears of it. Open as long as it is mounted.
 */
export function GearPicker({ title, confirmText, single, onPick, onClose, ...offer }: GearPickerProps) {
  const { t } = useTranslation()
  const { picked, rows, filters, isEmpty } = useGearPicker(offer)
  const categoryName = useSectionName()
  const [asked, setAsked] = useState<PickedGear[] | null>(null)
  const query = picked.query.trim()
  const worn = (gear: readonly PickedGear[]) =>
    gear.flatMap((chosen) => (chosen.kind === 'item' && isWorn(chosen.item) ? [chosen] : []))
  const nameOf = (section: string) => {
    if (section === 'sets') return t('gearPicker.sets', 'Sets')
    if (section.startsWith('from ')) return section.slice('from '.length)
    return section ? categoryName(section) : t('gearPicker.others', 'Other gear')
  }
  if (asked) {
    return (
      <WornGearQuestion items={worn(asked)} onConfirm={() => onPick(asked)} onCancel={() => setAsked(null)} />
    )
  }
  return (
    <PickerDialog
      title={title ?? t('gearPicker.title', 'Choose own gear')}
      confirmText={confirmText}
      single={single}
      onClose={onClose}
      searchLabel={t('gearPicker.search', 'Search own gear')}
      listLabel={t('gearPicker.gear', 'Own gear')}
      picked={picked}
      filters={filters.map((value) => ({
        value,
        label:
          value === 'sets'
            ? nameOf(value)
            : value === 'shared'
              ? t('gearPicker.shared', 'From connections')
              : filterName(t, value),
      }))}
      rows={rows}
      sectionName={nameOf}
      limitOf={limitOf}
      onPick={(chosen) => {
        const gear = chosen.map(toPicked)
        if (worn(gear).length) setAsked(gear)
        else onPick(gear)
      }}
      empty={
        query
          ? t('gearPicker.nothingFound', 'Nothing on your shelf is called “{query}”.', { query })
          : isEmpty
            ? t('gearPicker.nothingOwned', 'Your shelf is still empty. Add what you own under Owned Gear.')
            : t('gearPicker.nothingHere', 'Nothing here yet.')
      }
    >
      {(entry) => (
        <>
          <span className="name">
            <b className="clip">
              <Marked text={entry.name} query={picked.query} />
            </b>
            {entry.kind === 'item' && <span className="secondary clip desk">{entry.brand}</span>}
          </span>
          <State entry={entry} />
        </>
      )}
    </PickerDialog>
  )
}

/** Says how much of an entry can be had, and why not more. */
function State({ entry }: { entry: GearEntry }) {
  const { t, tPlural } = useTranslation()
  if (entry.kind === 'set') {
    return (
      <span className="muted">
        {tPlural('gearPicker.items', entry.set.items?.length ?? 0, {
          one: '{count} item',
          other: '{count} items',
        })}
      </span>
    )
  }
  const { item, units, taken } = entry
  if (isOutOfService(item)) {
    return <span className="muted">{stateLabel(t, item)}</span>
  }
  const told = () => {
    if (taken === undefined) return t('gearPicker.owned', '{count} owned', { count: units })
    return taken
      ? t('gearPicker.freeOf', '{free} of {units} free', { free: units - taken, units })
      : t('gearPicker.free', '{count} free', { count: units })
  }
  return (
    <>
      {isWorn(item) && <span className="attention">{conditionLabel(t, conditionOf(item))}</span>}
      <span className={taken !== undefined && taken >= units ? 'attention' : 'muted'}>{told()}</span>
    </>
  )
}
