let tell: (() => void) | null = null

/** Refuses all edits from now on, because they could not be saved. `onEdit` tells whoever tries. */
export function refuseEdits(onEdit: () => void): void {
  tell = onEdit
}

export function isEditRefused(isAutomatic = false): boolean {
  if (!isAutomatic) tell?.()
  return tell !== null
}
