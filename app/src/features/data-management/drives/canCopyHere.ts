import { hasDesktopVolumes } from '@/data/desktopShell'
import { checkFsAccessSupport } from '@/data/offloads'

/** Whether cards can be copied on this device: by the browser, or by the desktop shell where its browser can't. */
export const canCopyHere = (): boolean => checkFsAccessSupport().supported || hasDesktopVolumes()
