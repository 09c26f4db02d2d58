/*
 * Shows what adding one or more gear sets would put on the list, and adds it on confirmation. Each
 * set is planned against the register, the lent gear and the categories beside the target, which
 * gives members with or without a row. The rows of all sets, joined by the further rows that
 * rowsBesideSets returns, form the one list that is both counted on the button and added.
 */
import { useSharedGear } from '@/core/rental-houses'
import { conditionOf, isWorn } from '@/data/owned-gear'
import { categoriesBeside, colorForKey, type PlannedMember, planSet, rowsBesideSets } from '@/data/projects'
import type { GearSet } from '@/data/records/gearSets'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { Facts } from '@/shared/components/Facts'
import { conditionLabel } from '@/shared/components/gearStateWords'
import { useListedGear } from '@/shared/hooks/device/useListedGear'
import { useRowOwner } from '@/shared/hooks/projects/useNewRows'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import { formatQuantity } from '@/shared/utils/quantity'
import type { GearItem } from '@/types'
import { useGearList } from '../gearListView'

interface SetRowsDialogProps {
  categoryId: string
  sets: readonly GearSet[]
  /** Rows that come along whatever the sets hold. */
  others?: readonly GearItem[]
  onClose: () => void
}

/** What of each set is new on the list, before it is added. */
export function SetRowsDialog({ categoryId, sets, others = [], onClose }: SetRowsDialogProps) {
  const { t, tPlural } = useTranslation()
  const { holder, actions } = useGearList()
  const { sourceLabel, ownerStamp } = useRowOwner()
  const register = useListedGear()
  const { items: lent } = useSharedGear()
  const project = holder.find()
  // Planned during render, so the rows that are submitted come from the same plan as the ones on
  // screen.
  const plans = sets.map((set) => ({
    set,
    members: planSet(set, {
      // An item without a name of its own is called as its device.
      ownedGear: [...register.map((item) => ({ ...item, label: item.__title })), ...lent],
      categories: categoriesBeside(project, categoryId),
      makeId: generateId,
      colorFor: colorForKey,
      ownedSourceLabel: sourceLabel,
      ownerStamp,
    }),
  }))
  // A member without a row adds nothing here but is still listed below, in muted style. Members
  // with rows r1, none and r2 give [r1, r2].
  const ofSets = plans.flatMap(({ members }) => members.flatMap(({ row }) => row ?? []))
  // Needs the rows of the sets first. Its result, not others, is what appears under the second
  // heading and gets added.
  const single = rowsBesideSets(others, ofSets)
  // Three rows from sets and two besides make the button say 5 items; with none at all it is
  // disabled.
  const rows = [...ofSets, ...single]
  const names = sets.map(({ name }) => name).join(', ')
  // The first three states stand alone and return early, so wear isn't mentioned for them. An
  // empty result means nothing special, and the list then shows the word for new.
  const stateOf = ({ state, onList, wanted, item }: PlannedMember): string => {
    if (state === 'gone') return t('scanner.gone', 'No longer in your register')
    if (state === 'outOfService') return t('condition.out-of-service', 'Out of service')
    if (state === 'there') return t('scanner.there', 'On the list already')
    // Wear doesn't keep a member from being planned; it is only named, and only if the plan has an
    // item for it.
    const worn = item && isWorn(item) ? conditionLabel(t, conditionOf(item)) : ''
    const part =
      state === 'partial'
        ? t('scanner.partial', '{count} of {wanted} on the list', { count: onList, wanted })
        : ''
    // Dropping empty parts avoids a stray separator. A worn item with 2 of 5 on the list shows its
    // condition, the dot and then the count; an unworn one shows the count alone.
    return [worn, part].filter(Boolean).join(' · ')
  }
  return (
    <Dialog
      isOpen
      onClose={onClose}
      title={t('scanner.addSet', 'Add {name}', { name: names })}
      onSubmit={() => {
        // One call adds the rows of all sets together, and the message names the sets only if that
        // call succeeds. The dialog closes in both cases.
        if (actions.add(categoryId, rows))
          showToast({ type: 'success', message: t('scanner.added', '{name} added', { name: names }) })
        onClose()
      }}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit" disabled={!rows.length}>
            {rows.length
              ? tPlural('scanner.addRows', rows.length, {
                  one: 'Add {count} item',
                  other: 'Add {count} items',
                })
              : t('scanner.nothingNew', 'Nothing to add')}
          </Button>
        </>
      }
    >
      {plans.map(({ set, members }) => (
        <section key={set.id}>
          {(plans.length > 1 || single.length > 0) && <h3>{set.name}</h3>}
          <Facts>
            {members.map((member) => (
              <li key={member.id} className={member.row ? undefined : 'muted'}>
                <span className="clip">
                  <b>{member.row?.quantity ?? member.wanted}×</b> {member.name || '–'}
                </span>
                <span className="secondary">{stateOf(member) || t('scanner.new', 'New')}</span>
              </li>
            ))}
          </Facts>
        </section>
      ))}
      {single.length > 0 && (
        <section>
          <h3>{t('scanner.besides', 'Besides')}</h3>
          <Facts>
            {single.map(({ id, name, quantity }) => (
              <li key={id}>
                <span className="clip">
                  <b>{formatQuantity(quantity)}×</b> {name}
                </span>
              </li>
            ))}
          </Facts>
        </section>
      )}
    </Dialog>
  )
}
