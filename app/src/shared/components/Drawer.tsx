import { Dialog, type DialogProps } from './Dialog'

interface DrawerProps extends Omit<DialogProps, 'role'> {
  /** On phones it is a sheet at the bottom, whatever the side. */
  side?: 'left' | 'right' | 'bottom'
}

/** A panel that comes in from the side; on phones a sheet at the bottom. */
export function Drawer({ side = 'right', ...dialog }: DrawerProps) {
  return <Dialog {...dialog} place={side} />
}
