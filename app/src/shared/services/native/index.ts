/** The phone shell puts this object on the window before the page's own code runs. */
interface PhoneShell {
  isNativePlatform?: () => boolean
  getPlatform?: () => string
  Plugins?: Record<string, unknown>
}

const shell = () => (globalThis as { kvrPhoneShell?: PhoneShell }).kvrPhoneShell

export const isNativePlatform = (): boolean => shell()?.isNativePlatform?.() === true

export const getPlatform = (): string =>
  isNativePlatform() ? (shell()?.getPlatform?.() ?? 'unknown') : 'web'

/** A plugin of the phone shell, or null in a browser and where the shell lacks it. */
export async function loadPlugin<T>(name: string): Promise<T | null> {
  const plugins = isNativePlatform() ? shell()?.Plugins : undefined
  return plugins && Object.hasOwn(plugins, name) ? (plugins[name] as T) : null
}
