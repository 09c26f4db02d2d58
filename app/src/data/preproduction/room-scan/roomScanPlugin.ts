/*
 * Talks to the native room scanner of an iOS shell and translates its loose answers into a few
 * fixed outcomes. `probeRoomScanSupport` reports its outcome as a status and puts errors into
 * `detail`, whereas `startRoomScan` gives the text of the scan or throws a code. The text is not
 * parsed here, only checked for being blank.
 */
import { getPlatform, loadPlugin } from '@/shared/services/native'

export type ProbeStatus = 'NOT_APPLICABLE' | 'SUPPORTED' | 'UNSUPPORTED' | 'ERROR'
export type ScanFailure = 'UNAVAILABLE' | 'CANCELLED' | 'FAILED'

export class RoomCaptureError extends Error {
  readonly code: ScanFailure
  readonly detail?: string

  constructor(code: ScanFailure, detail?: string) {
    super(code)
    this.code = code
    this.detail = detail
  }
}

interface RoomScanPlugin {
  isAvailable: () => Promise<unknown>
  startScan: () => Promise<{ json?: string; cancelled?: boolean } | undefined>
}

const find = () => loadPlugin<RoomScanPlugin>('RoomScan')
const wordsOf = (error: unknown) => (error instanceof Error ? error.message : String(error ?? 'unknown'))

/** What the phone shell brings along, for whoever has to find out why something is missing. */
export function describeRegisteredPlugins(): string {
  // This runs inside the error handling of the probe, so a throw here would replace the status
  // with a rejection; hence the catch.
  try {
    const shell = (globalThis as { kvrPhoneShell?: { PluginHeaders?: { name: string }[]; Plugins?: object } })
      .kvrPhoneShell
    if (!shell) return 'the phone shell is missing'
    // Prefers the headers and falls back to the keys of the plugin object where there are none.
    const names = shell.PluginHeaders?.map(({ name }) => name) ?? Object.keys(shell.Plugins ?? {})
    return names.sort().join(',') || 'none'
  } catch {
    return 'unreadable'
  }
}

/** Whether this phone can measure a room. */
export async function probeRoomScanSupport(): Promise<{ status: ProbeStatus; detail?: string }> {
  if (getPlatform() !== 'ios') return { status: 'NOT_APPLICABLE' }
  try {
    const answer = (await (await find())?.isAvailable()) as { available?: unknown } | undefined
    // Only a strict `true` counts as support. Any other value of `available` means no, and a
    // missing one means the plugin gave no usable answer.
    if (answer?.available === true) return { status: 'SUPPORTED' }
    if (answer && typeof answer === 'object' && 'available' in answer) return { status: 'UNSUPPORTED' }
    return {
      status: 'ERROR',
      detail: `plugin returned no answer | registered: ${describeRegisteredPlugins()}`,
    }
  } catch (error) {
    return { status: 'ERROR', detail: `${wordsOf(error)} | registered: ${describeRegisteredPlugins()}` }
  }
}

/** Opens the phone's own scanner, and answers the scan as text. Fails with a `RoomCaptureError`. */
export async function startRoomScan(): Promise<string> {
  const plugin = getPlatform() === 'ios' ? await find() : null
  if (!plugin) throw new RoomCaptureError('UNAVAILABLE')
  // Rejections carry their reason only in words, so the code is guessed from the message.
  // Cancelling is tested first and wins where a message matches both patterns; what matches
  // neither keeps its words as `detail`.
  const answer = await plugin.startScan().catch((error: unknown) => {
    const words = wordsOf(error)
    if (/cancel/i.test(words)) throw new RoomCaptureError('CANCELLED')
    if (/unavailable|not supported|unsupported/i.test(words)) throw new RoomCaptureError('UNAVAILABLE')
    throw new RoomCaptureError('FAILED', words)
  })
  // A scanner may also resolve with a flag when the user stops. This has to come before the check
  // for text, or a cancelled scan without any would be reported as failed.
  if (answer?.cancelled) throw new RoomCaptureError('CANCELLED')
  if (!answer?.json?.trim()) throw new RoomCaptureError('FAILED', 'empty_result')
  return answer.json
}
