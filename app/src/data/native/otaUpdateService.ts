import { appVersion, config } from '@/shared/services/config'
import { keyValueStore } from '@/shared/services/keyValueStore'
import { reportError, reportInfo, reportWarn } from '@/shared/services/logger'
import { isNativePlatform, loadPlugin } from '@/shared/services/native'
import { parseUrl } from '@/shared/utils/parseUrl'
import { isRecord } from '@/shared/utils/plain'
import { compareVersions } from './compareVersions'

const source = 'otaUpdateService'
const checkInterval = 6 * 60 * 60_000

const keys = {
  lastCheck: 'ota-last-check',
  applied: 'ota-applied-version',
  staged: 'ota-staged-version',
  highest: 'ota-highest-version',
  rejected: 'ota-rejected-version',
} as const

export interface OtaManifest {
  latest: string
  url: string
  /** The oldest installed application that may take this bundle. */
  minSupported?: string | null
}

/** The part of the phone shell that keeps web bundles and chooses the one that runs. */
interface BundlePlugin {
  download: (options: { url: string; version: string }) => Promise<void>
  /** Runs the downloaded bundle from now on. */
  activate: (options: { version: string }) => Promise<void>
  /** Runs the bundle that was installed with the application. */
  reset: () => Promise<void>
}

interface AppPlugin {
  getInfo: () => Promise<{ version: string }>
}

const newest = (...versions: (string | null)[]): string =>
  versions.reduce<string>(
    (best, version) => (version && compareVersions(version, best) > 0 ? version : best),
    '0',
  )

async function getShippedVersion(): Promise<string> {
  const app = await loadPlugin<AppPlugin>('App')
  return (await app?.getInfo())?.version ?? appVersion
}

/** Bundles come from this application's own server, encrypted on the way. */
function isTrustedAddress(address: string): boolean {
  if (!config.publicOrigin) return false
  const url = parseUrl(address)
  return url?.protocol === 'https:' && url.origin === new URL(config.publicOrigin).origin
}

async function fetchManifest(): Promise<unknown> {
  const response = await fetch(`${config.publicOrigin ?? ''}/ota-meta.json`, { cache: 'no-store' })
  if (!response.ok) throw new Error(`ota-meta.json answered ${response.status}`)
  return response.json()
}

function readManifest(value: unknown): OtaManifest | null {
  if (!isRecord(value)) return null
  const { latest, url, minSupported } = value
  if (typeof latest !== 'string' || !latest || typeof url !== 'string' || !url) return null
  return { latest, url, minSupported: typeof minSupported === 'string' ? minSupported : null }
}

/** Answers the manifest when it offers a newer bundle that this application may take. */
export async function checkForOtaUpdate({ force = false } = {}): Promise<OtaManifest | null> {
  if (!isNativePlatform()) return null
  const lastCheck = Number(await keyValueStore.getItem(keys.lastCheck)) || 0
  if (!force && Date.now() - lastCheck < checkInterval) return null

  let answer: unknown
  try {
    answer = await fetchManifest()
  } catch (error) {
    reportWarn({ message: 'OTA manifest fetch failed', error, source })
    return null
  }
  await keyValueStore.setItem(keys.lastCheck, String(Date.now()))

  const manifest = readManifest(answer)
  if (!manifest) return null
  const { latest, url, minSupported } = manifest
  if (!isTrustedAddress(url)) {
    reportError({
      message: 'OTA manifest URL rejected (origin/scheme mismatch)',
      source,
      context: { url },
    })
    return null
  }

  const shipped = await getShippedVersion()
  // After an update from the store the installed application can be newer than the bundle applied before.
  const applied = newest(await keyValueStore.getItem(keys.applied), shipped)
  if (compareVersions(latest, applied) <= 0) return null
  const staged = await keyValueStore.getItem(keys.staged)
  if (staged && compareVersions(latest, staged) <= 0) return null
  if (latest === (await keyValueStore.getItem(keys.rejected))) return null
  const maxEver = await keyValueStore.getItem(keys.highest)
  if (maxEver && compareVersions(latest, maxEver) < 0) {
    reportError({
      message: 'OTA manifest rejected (would downgrade below max-ever-applied)',
      source,
      context: { offered: latest, maxEver },
    })
    return null
  }
  if (minSupported && compareVersions(shipped, minSupported) < 0) {
    reportInfo({
      message: 'OTA skipped — shipped APK older than minSupported, fresh install required',
      source,
      context: { shipped, minSupported },
    })
    return null
  }
  return manifest
}

/** Downloads a newer bundle, which the next launch then runs. */
export async function runOtaCycle(): Promise<{ staged: string } | null> {
  const manifest = await checkForOtaUpdate()
  const bundles = manifest && (await loadPlugin<BundlePlugin>('WebBundles'))
  if (!manifest || !bundles) return null
  await bundles.download({ url: manifest.url, version: manifest.latest })
  await keyValueStore.setItem(keys.staged, manifest.latest)
  return { staged: manifest.latest }
}

/** Switches to the bundle that the last run downloaded. Answers whether there was one. */
export async function applyStagedUpdate(): Promise<boolean> {
  if (!isNativePlatform()) return false
  const staged = await keyValueStore.getItem(keys.staged)
  const bundles = staged && (await loadPlugin<BundlePlugin>('WebBundles'))
  if (!staged || !bundles) return false
  await keyValueStore.removeItem(keys.staged) // Before the switch: a bundle that fails is not tried at each start.
  if (compareVersions(staged, await getShippedVersion()) <= 0) return false
  await bundles.activate({ version: staged })
  await keyValueStore.setItem(keys.applied, staged)
  await keyValueStore.setItem(keys.highest, newest(await keyValueStore.getItem(keys.highest), staged))
  return true
}

/** Goes back to the installed bundle for good. Answers whether a downloaded one was running. */
export async function rejectAppliedBundle(): Promise<boolean> {
  const applied = isNativePlatform() && (await keyValueStore.getItem(keys.applied))
  const bundles = applied && (await loadPlugin<BundlePlugin>('WebBundles'))
  if (!bundles) return false
  await keyValueStore.setItem(keys.rejected, applied)
  await bundles.reset()
  await keyValueStore.removeItem(keys.applied)
  return true
}
