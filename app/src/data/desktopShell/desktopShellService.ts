import { isRecord } from '@/shared/utils/plain'

/** The desktop shell puts this object on the window. */
interface DesktopShell {
  copy?: DesktopCopyBridge
  fintsPost?: (endpoint: string, requestBase64: string) => Promise<unknown>
  setAppearance?: (appearance: 'dark' | 'light') => void
}

/** What the shell offers for copying cards. What its copies tell is described where they are used. */
export interface DesktopCopyBridge {
  /** Older shells have another interface of this name. */
  version?: number
  start(job: object, onProgress: (progress: never) => void, options?: object): Promise<unknown>
  survey?(sourceRoot: string): Promise<unknown>
  /** Cards and drives that are plugged in. */
  listVolumes?(): Promise<unknown>
  /** Whether a folder is there, after making it if asked to. */
  openFolder?(path: string, create: boolean): Promise<boolean>
}

export interface DesktopVolume {
  path: string
  name: string
  totalBytes: number | null
  freeBytes: number | null
}

const copyVersion = 2

const shell = () => (globalThis as { kvrDesktopShell?: DesktopShell }).kvrDesktopShell

export interface DesktopBankAnswer {
  status: number
  /** The response body in base64. */
  bodyBase64: string
}

/** Sends a bank request through the desktop shell, which may reach what a page may not. */
export async function fintsPost(endpoint: string, requestBase64: string): Promise<DesktopBankAnswer> {
  const bridge = shell()
  if (typeof bridge?.fintsPost !== 'function')
    throw new Error('desktopShellService: no desktop-shell FinTS bridge available.')
  const answer = await bridge.fintsPost(endpoint, requestBase64)
  if (!isRecord(answer)) throw new Error('desktopShellService: malformed fintsPost response from the shell.')
  return { status: Number(answer.status), bodyBase64: String(answer.bodyBase64 ?? '') }
}

/** Lets the window around the page match it. Does nothing in a browser. */
export function setShellAppearance(appearance: 'dark' | 'light'): void {
  try {
    shell()?.setAppearance?.(appearance)
  } catch {
    // The window keeps its look.
  }
}

export const isInDesktopShell = (): boolean => shell() !== undefined

export const getDesktopCopyBridge = (): DesktopCopyBridge | undefined => shell()?.copy

const canCopy = () => Number(getDesktopCopyBridge()?.version) >= copyVersion

/** Whether the installed shell can copy cards. */
export const isDesktopCopySupported = async (): Promise<boolean> => canCopy()

/** Whether the shell names the cards and drives that are plugged in; else people pick them like in a browser. */
export const hasDesktopVolumes = (): boolean =>
  canCopy() && typeof getDesktopCopyBridge()?.listVolumes === 'function'

const sizeOf = (value: unknown) => (typeof value === 'number' && value >= 0 ? value : null)

/** An answer that is no list counts as an empty one. */
export async function listDesktopVolumes(): Promise<DesktopVolume[]> {
  const answer = await getDesktopCopyBridge()?.listVolumes?.()
  if (!Array.isArray(answer)) return []
  return answer.filter(isRecord).flatMap(({ path, name, totalBytes, freeBytes }) =>
    typeof path === 'string' && path
      ? {
          path,
          name: typeof name === 'string' && name ? name : path.slice(path.lastIndexOf('/') + 1),
          totalBytes: sizeOf(totalBytes),
          freeBytes: sizeOf(freeBytes),
        }
      : [],
  )
}
