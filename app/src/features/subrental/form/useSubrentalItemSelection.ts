import { useState } from 'react'
import type { PickedGear } from '@/shared/components/gear-picker'

interface ItemSelection {
  items: readonly { id: string }[]
  removeItems: (ids: readonly string[]) => void
  updateItems: (ids: readonly string[], patch: { discount?: number; price?: number }) => void
  duplicateItems: (ids: readonly string[]) => void
  addOrIncrementGearItems: (gear: readonly PickedGear[]) => void
}

/** What is done with several lines at once. */
export function useSubrentalItemSelection({
  items,
  removeItems,
  updateItems,
  duplicateItems,
  addOrIncrementGearItems,
}: ItemSelection) {
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set())
  const [multiAddOpen, setMultiAddOpen] = useState(false)
  const [deleteConfirmOpen, setDeleteConfirmOpen] = useState(false)
  // Lines may have gone meanwhile, here or on another device.
  const selectedIds = items.flatMap(({ id }) => (chosen.has(id) ? id : []))
  const clearSelection = () => setChosen(new Set())
  return {
    selectedIds,
    toggleSelect: (id: string) =>
      setChosen((before) => {
        const next = new Set(before)
        if (!next.delete(id)) next.add(id)
        return next
      }),
    selectAll: (ids: readonly string[]) => setChosen(new Set(ids)),
    clearSelection,
    multiAddOpen,
    setMultiAddOpen,
    deleteConfirmOpen,
    confirmDelete: () => setDeleteConfirmOpen(true),
    cancelDelete: () => setDeleteConfirmOpen(false),
    handleDelete: () => {
      removeItems(selectedIds)
      setDeleteConfirmOpen(false)
      clearSelection()
    },
    handleSetDiscount: (discount: number) => updateItems(selectedIds, { discount }),
    handleSetPrice: (price: number) => updateItems(selectedIds, { price }),
    handleDuplicate: () => {
      duplicateItems(selectedIds)
      clearSelection()
    },
    handleMultiAdd: (gear: readonly PickedGear[]) => {
      addOrIncrementGearItems(gear)
      setMultiAddOpen(false)
    },
  }
}
