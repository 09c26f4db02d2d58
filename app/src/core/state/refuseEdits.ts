let tell: (() => void) | null = null

/** From now on nothing can be edited, because it could not be saved. `onEdit` tells whoever tries. */
export function refuseEdits(onEdit: () => void): void {
  tell = onEdit
}

export function isEditRefused(isAutomatic = false): boolean {
  if (!isAutomatic) tell?.()
  return tell !== null
}
