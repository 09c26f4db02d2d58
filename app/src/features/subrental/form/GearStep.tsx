import { Suspense, useEffect, useMemo, useRef, useState } from 'react'
import { groupItemsByCategory, signedOut, unitsInSums } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Button, ConfirmDialog, InlineErrorMessage } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { GearPicker, type PickedGear } from '@/shared/components/gear-picker'
import { SortableList } from '@/shared/components/SortableItem'
import { readPrice } from '@/shared/components/sales'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import { readQuantity } from '@/shared/utils/quantity'
import { GroupHead } from './GroupHead'
import { LineDialog } from './LineDialog'
import { type LineActions, LineRow } from './LineRow'
import {
  addGroup,
  addLines,
  changeGroup,
  changeLines,
  dragged,
  duplicateLines,
  headOf,
  type LinesEdit,
  moveGroup,
  type NewLine,
  removeGroup,
  removeLines,
} from './lineEdits'
import { QuickAdd } from './QuickAdd'
import type { SubrentalValues } from './subrentalValues'
import { useCoverGaps } from './useCoverGaps'
import { useFirstField } from './useFirstField'
import { useOwnGearOffer } from './useOwnGearOffer'
import { useSubrentalItemSelection } from './useSubrentalItemSelection'

interface GearStepProps {
  values: SubrentalValues
  /** Has to stay the same function: rows call it. */
  onEdit: (edit: LinesEdit) => void
  /** The discount in percent, as agreed with the renter. */
  discount: number
  error: string | false | null | undefined
  onDone: () => void
}

/** The gear that goes out, in its groups. */
export function GearStep({ values, onEdit, discount, error, onDone }: GearStepProps) {
  const { t, tPlural } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const { id, start_date: start = '', end_date: end = '', items = [], categories = [] } = values
  const offer = useOwnGearOffer({ id, start, end })
  const input = useRef<HTMLInputElement>(null)
  useFirstField(input, !items.length)
  const [openId, setOpenId] = useState<string | null>(null)
  const [target, setTarget] = useState<string | undefined>()
  const [newGroup, setNewGroup] = useState('')
  const group = categories.find((category) => category.id === target)
  const add = (lines: readonly NewLine[]) => {
    const priced = lines.map((line) => ({ ...line, ...(discount > 0 && line.price && { discount }) }))
    onEdit(addLines(priced, group?.id))
  }
  const out = useMemo(() => signedOut({ ...values, id: values.id ?? '' }), [values])
  /** What somebody has signed for stays until it is back: nobody would ask for it. */
  const remove = (ids: readonly string[]) => {
    const kept = items.filter((line) => ids.includes(line.id) && out.has(line.id))
    if (kept.length) {
      const name = kept.map((line) => line.name || t('subrentals.form.nameless', 'Without a name')).join(', ')
      const message = t(
        'subrentals.form.keepsOut',
        '{name} is out, and stays here until it is taken back. Set the price to 0 if nobody pays for it.',
        { name },
      )
      showToast({ message })
    }
    onEdit(removeLines(ids.filter((id) => !out.has(id))))
  }
  const latestRemove = useRef(remove)
  useEffect(() => {
    latestRemove.current = remove
  })
  const selection = useSubrentalItemSelection({
    items,
    removeItems: remove,
    updateItems: (ids, patch) => onEdit(changeLines(ids, patch)),
    duplicateItems: (ids) => onEdit(duplicateLines(ids)),
    addOrIncrementGearItems: (gear: readonly PickedGear[]) =>
      add(
        gear.flatMap((picked) =>
          picked.kind === 'set' ? offer.linesOfSet(picked.set) : offer.lineOf(picked.item, picked.quantity),
        ),
      ),
  })
  const { toggleSelect } = selection
  const toggle = useRef(toggleSelect)
  const actions = useMemo(
    (): LineActions => ({
      change: (line, patch) => onEdit(changeLines([line], patch)),
      open: setOpenId,
      duplicate: (line) => onEdit(duplicateLines([line])),
      remove: (line) => latestRemove.current([line]),
      select: (line) => toggle.current(line),
    }),
    [onEdit],
  )
  const asked = useMemo(() => {
    const units = new Map<string, number>()
    for (const line of values.items ?? []) {
      if (line.gear_id) units.set(line.gear_id, (units.get(line.gear_id) ?? 0) + unitsInSums(line))
    }
    return units
  }, [values.items])
  const coverGaps = useCoverGaps(values, asked)
  const lackOf = (gearId: string | null | undefined) => {
    const free = offer.freeOf(gearId)
    return free !== undefined && (asked.get(gearId ?? '') ?? 0) > free ? free : null
  }
  const groups = groupItemsByCategory(items, categories, {
    includeEmpty: true,
    uncategorizedLabel: t('subrentals.form.uncategorized', 'Uncategorized'),
  })
  const hasHeads = groups.length > 1 || !groups[0]?.isUncategorized
  const open = items.find((line) => line.id === openId)
  const { selectedIds } = selection
  return (
    <div className="subrental-gear">
      {error && <InlineErrorMessage message={error} />}
      {!isPhone && items.length > 0 && (
        <div className="subrental-line head">
          <span />
          <span />
          <span>{t('subrentals.form.quantity', 'Quantity')}</span>
          <span>{t('subrentals.form.item', 'Item')}</span>
          <span className="figure">{t('subrentals.form.dayPrice', 'Price a day')}</span>
          <span className="figure">{t('subrentals.form.discount', 'Discount')}</span>
          <span className="figure">{t('subrentals.form.sum', 'A day')}</span>
          <span />
        </div>
      )}
      <SortableList
        items={groups.flatMap((shown) => [
          ...(hasHeads ? [{ id: headOf(shown), group: shown.id }] : []),
          ...shown.items,
        ])}
        onReorder={(places, moved) => onEdit(dragged(places, moved))}
      >
        {/* One list: a line that is dragged to another group stays the same element. */}
        <ul>
          {groups.flatMap((shown, index) => [
            hasHeads && (
              <GroupHead
                key={headOf(shown)}
                group={shown}
                canMove={{ up: index > 0, down: index < categories.length - 1 }}
                isTarget={target === shown.id}
                isNew={newGroup === shown.id}
                onChange={(fields) => onEdit(changeGroup(shown.id, fields))}
                onTarget={(isTarget) => {
                  setTarget(isTarget ? (shown.id ?? undefined) : undefined)
                  input.current?.focus()
                }}
                onMove={(step) => onEdit(moveGroup(shown.id, step))}
                onRemove={() => {
                  onEdit(removeGroup(shown.id))
                  // On a phone the focus would bring up the keyboard.
                  if (!isPhone) input.current?.focus()
                }}
              />
            ),
            ...shown.items.map((line) => (
              <LineRow
                key={line.id}
                line={line}
                serial={offer.serialsOf(line, items)}
                free={lackOf(line.gear_id)}
                wanted={asked.get(line.gear_id ?? '') ?? 0}
                out={unitsInSums(line) < (out.get(line.id) ?? 0) ? (out.get(line.id) ?? 0) : 0}
                coverGap={coverGaps.get(line.gear_id ?? '') ?? ''}
                isSelected={selectedIds.includes(line.id)}
                isPhone={isPhone}
                actions={actions}
              />
            )),
          ])}
        </ul>
      </SortableList>
      <QuickAdd
        offer={offer}
        group={group?.name ?? ''}
        input={input}
        onAdd={add}
        onPick={() => selection.setMultiAddOpen(true)}
        onAddGroup={() => {
          const id = generateId()
          onEdit(addGroup({ id, name: t('subrentals.form.newGroup', 'New group') }))
          setNewGroup(id)
        }}
        onDone={onDone}
      />
      {selectedIds.length > 0 && (
        <div className="subrental-bulk">
          <b>
            {tPlural('subrentals.form.selected', selectedIds.length, {
              one: '{count} line',
              other: '{count} lines',
            })}
          </b>
          <AmountField
            aria-label={t('subrentals.form.discount', 'Discount')}
            placeholder={t('subrentals.form.discount', 'Discount')}
            suffix="%"
            value={null}
            read={readQuantity}
            onChange={(value) =>
              value !== null && selection.handleSetDiscount(Math.min(100, Math.max(0, value)))
            }
          />
          <AmountField
            aria-label={t('subrentals.form.dayPrice', 'Price a day')}
            placeholder={t('subrentals.form.dayPrice', 'Price a day')}
            value={null}
            read={readPrice}
            onChange={(value) => value !== null && selection.handleSetPrice(Math.max(0, value))}
          />
          <Button size="sm" onClick={selection.handleDuplicate}>
            {t('subrentals.duplicate', 'Duplicate')}
          </Button>
          <Button size="sm" onClick={selection.confirmDelete}>
            {t('subrentals.delete', 'Delete')}
          </Button>
          <Button size="sm" variant="quiet" onClick={selection.clearSelection}>
            {t('ui.cancel', 'Cancel')}
          </Button>
        </div>
      )}
      <ConfirmDialog
        isOpen={selection.deleteConfirmOpen}
        isDestructive
        title={tPlural('subrentals.form.deleteLines', selectedIds.length, {
          one: 'Delete {count} line?',
          other: 'Delete {count} lines?',
        })}
        confirmText={t('subrentals.delete', 'Delete')}
        onCancel={selection.cancelDelete}
        onConfirm={selection.handleDelete}
      />
      {selection.multiAddOpen && (
        <Suspense fallback={null}>
          <GearPicker
            sets
            periods={start ? [{ start, end: end || start }] : []}
            {...(id && { plannedFor: id })}
            title={t('subrentals.form.pick', 'Choose what goes out')}
            onPick={selection.handleMultiAdd}
            onClose={() => selection.setMultiAddOpen(false)}
          />
        </Suspense>
      )}
      {open && (
        <LineDialog
          line={open}
          categories={categories}
          onChange={(patch) => onEdit(changeLines([open.id], patch))}
          onRemove={() => {
            setOpenId(null)
            remove([open.id])
          }}
          onClose={() => setOpenId(null)}
        />
      )}
    </div>
  )
}
