export {
  type DesktopBankAnswer,
  type DesktopCopyBridge,
  fintsPost,
  getDesktopCopyBridge,
  hasDesktopVolumes,
  isDesktopCopySupported,
  isInDesktopShell,
  listDesktopVolumes,
  setShellAppearance,
} from './desktopShellService'
