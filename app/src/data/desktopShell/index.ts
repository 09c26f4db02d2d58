// What the desktop application can do beyond a browser.

export {
  type DesktopBankAnswer,
  type DesktopCopyBridge,
  type DesktopVolume,
  fintsPost,
  getDesktopCopyBridge,
  hasDesktopVolumes,
  isDesktopCopySupported,
  isInDesktopShell,
  listDesktopVolumes,
  setShellAppearance,
} from './desktopShellService'
