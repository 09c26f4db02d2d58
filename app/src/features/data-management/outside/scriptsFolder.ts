interface WithPlatform {
  userAgentData?: { platform?: string }
}

const onMac = '~/Library/Application Support/Hedge/Offshoot/Scripts/'

/** Where Offshoot looks for scripts, as people find it on this computer. */
export function getOffshootScriptsFolder(): string {
  if (typeof navigator === 'undefined') return onMac
  const { userAgentData, platform, userAgent } = navigator as Navigator & WithPlatform
  const system = (userAgentData?.platform || platform || '').toLowerCase()
  const browser = (userAgent ?? '').toLowerCase()
  if (system.startsWith('win') || browser.includes('windows')) return '%APPDATA%\\Hedge\\Offshoot\\Scripts\\'
  return `${system} ${browser}`.includes('linux') ? '~/.config/Hedge/Offshoot/Scripts/' : onMac
}
