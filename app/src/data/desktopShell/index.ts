export { type DesktopBankAnswer, fintsPost, setShellAppearance } from './desktopShellService'
