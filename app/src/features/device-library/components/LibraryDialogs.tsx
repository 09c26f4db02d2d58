import type { LibraryItem } from '@/types'
import { AddToOwnedDialog } from './AddToOwnedDialog'
import { AddToProjectDialog } from './AddToProjectDialog'
import { CompareDialog } from './CompareDialog'
import { DeviceEditor } from './DeviceEditor'
import { ImportDialog } from './ImportDialog'
import { MergeDialog } from './MergeDialog'
import { SortFavoritesDialog } from './SortFavoritesDialog'

export type LibraryDialog =
  | { type: 'edit'; device: LibraryItem; isNew: boolean }
  | { type: 'add' | 'own' | 'compare'; devices: readonly LibraryItem[] }
  | { type: 'merge'; device: LibraryItem }
  | { type: 'import' | 'order' }

interface LibraryDialogsProps {
  dialog: LibraryDialog
  /** Shows a device that was saved, or that stays after a merge. */
  onShow: (device: LibraryItem) => void
  onClose: () => void
}

/** The dialogs of the library, of which one is open at a time. */
export default function LibraryDialogs({ dialog, onShow, onClose }: LibraryDialogsProps) {
  const show = (device: LibraryItem) => {
    onShow(device)
    onClose()
  }
  switch (dialog.type) {
    case 'edit':
      return <DeviceEditor device={dialog.device} isNew={dialog.isNew} onSaved={onShow} onClose={onClose} />
    case 'add':
      return <AddToProjectDialog devices={dialog.devices} onClose={onClose} />
    case 'own':
      return <AddToOwnedDialog devices={dialog.devices} onClose={onClose} />
    case 'compare':
      return <CompareDialog devices={dialog.devices} onClose={onClose} />
    case 'merge':
      return <MergeDialog device={dialog.device} onMerged={show} onClose={onClose} />
    case 'order':
      return <SortFavoritesDialog onClose={onClose} />
    case 'import':
      return <ImportDialog onClose={onClose} />
  }
}
