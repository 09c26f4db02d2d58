import { Dialog, type DialogProps } from './Dialog'

interface DrawerProps extends Omit<DialogProps, 'role'> {
  /** The side from which the panel comes. On phones it is always a sheet at the bottom. */
  side?: 'left' | 'right' | 'bottom'
}

/** A panel that comes in from the side; on phones a sheet at the bottom. */
export function Drawer({ side = 'right', ...dialog }: DrawerProps) {
  return <Dialog {...dialog} place={side} />
}
