export {
  type DesktopBankAnswer,
  type DesktopCopyBridge,
  fintsPost,
  getDesktopCopyBridge,
  isDesktopCopySupported,
  isInDesktopShell,
  setShellAppearance,
} from './desktopShellService'
