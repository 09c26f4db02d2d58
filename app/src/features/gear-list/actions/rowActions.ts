import { rememberItem } from '@/core/projects'
import { inOneStep, restoreLastStep } from '@/core/records'
import { getAppState } from '@/core/state'
import {
  addRows,
  changeRows,
  devicesToGearItems,
  duplicateRows,
  removeRows,
  restoreRows,
  withItemField,
} from '@/data/projects'
import type { PickedDevice } from '@/shared/components/DevicePicker'
import { showToast } from '@/shared/services/showToast'
import type { GearItem } from '@/types'
import { findItems, findRows } from '../findRows'
import type { ActionContext } from './actionContext'

export function rowActions({ holder, view, t, tPlural, setStatus, owner, change }: ActionContext) {
  /** Several rows have no name in common. */
  const editLabel = ([item, other]: readonly GearItem[]) => {
    const name = other ? '' : item?.name.trim()
    return name ? t('gearList.undo.editNamed', 'Edit {name}', { name }) : t('gearList.undo.edit', 'Edit item')
  }

  /** Offers the names of rows again the next time something is added. */
  const remember = (ids: readonly string[]) => {
    for (const { item, category } of findRows(holder.find(), ids)) rememberItem(item, category, holder)
  }

  /** Answers whether they stand on the list now. */
  const add = (categoryId: string, items: readonly GearItem[]): boolean => {
    const before = holder.find()
    inOneStep(
      () => {
        holder.update((project) => addRows(project, categoryId, items))
        remember(items.map(({ id }) => id))
      },
      {
        description: tPlural('gearList.undo.add', items.length, {
          one: 'Add item',
          other: 'Add {count} items',
        }),
        history: holder.id,
      },
    )
    return holder.find() !== before
  }

  return {
    add,
    remember,

    /** Adds what was chosen in the device picker. */
    addDevices: (categoryId: string, devices: readonly PickedDevice[]) =>
      add(categoryId, devicesToGearItems(devices, owner, getAppState().ownedGear)),

    /** Sets one field; the field "_commitName" marks the end of typing a name and changes nothing. */
    updateGearItemField(itemId: string, field: string, value: unknown) {
      if (field === '_commitName') return remember([itemId])
      const edited = findItems(holder.find(), [itemId]).map((item) => withItemField(item, field, value))
      // Typing goes through here with every letter: what follows from it belongs to the same write.
      inOneStep(
        () => {
          holder.update((project) =>
            changeRows(project, new Set([itemId]), (item) => withItemField(item, field, value)),
          )
          // A name is remembered once it is complete.
          if (field !== 'name') remember([itemId])
        },
        { description: editLabel(edited), field: `${holder.id}/${itemId}:${field}`, history: holder.id },
      )
      setStatus(t('status.changesQueued', 'Changes queued for autosave.'))
    },

    /** `historyKey` makes one undo step of what is typed into one field. */
    changeItems(ids: readonly string[], update: (item: GearItem) => GearItem, historyKey?: string) {
      const edited = new Map(findItems(holder.find(), ids).map((item) => [item, update(item)]))
      holder.update((project) => changeRows(project, new Set(ids), (item) => edited.get(item) ?? item), {
        actionDescription: editLabel([...edited.values()]),
        ...(historyKey && { historyKey: `${ids.join()}:${historyKey}` }),
      })
    },

    remove(ids: readonly string[]) {
      const project = holder.find()
      if (!project) return
      const { removed } = removeRows(project, new Set(ids))
      if (!removed.length) return
      const left = change(
        t('gearList.undo.remove', 'Delete items'),
        (current) => removeRows(current, new Set(ids)).project,
      )
      if (left === project) return
      const { selected } = view.getState()
      view.setState({ armedId: null, selected: new Set([...selected].filter((id) => !ids.includes(id))) })
      showToast({
        message:
          removed.length === 1
            ? t('gearList.removed', '{name} deleted', { name: removed[0]?.item.name })
            : t('gearList.removedMany', '{count} items deleted', { count: removed.length }),
        action: {
          label: t('actions.undo', 'Undo'),
          onClick: restoreLastStep(() => holder.update((current) => restoreRows(current, removed))),
        },
      })
    },

    duplicate(ids: readonly string[]): readonly string[] {
      let copies: string[] = []
      change(t('gearList.undo.duplicate', 'Duplicate items'), (project) => {
        const result = duplicateRows(project, new Set(ids))
        copies = result.copies
        return result.project
      })
      return copies
    },
  }
}
