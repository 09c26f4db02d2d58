import { isPageHeld } from '@/shared/services/longWork'
import { isDialogOpen } from './isDialogOpen'
import { isEditableTarget } from './isEditableTarget'

/** An open dialog or a field in use may hold text that nothing has saved yet, and a card may be under way to its drives. */
export const isInUse = (): boolean =>
  isEditableTarget({ target: document.activeElement }) || isDialogOpen() || isPageHeld()
