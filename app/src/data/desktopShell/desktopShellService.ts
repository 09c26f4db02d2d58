import { isRecord } from '@/shared/utils/plain'

/** The desktop shell puts this object on the window. */
interface DesktopShell {
  fintsPost?: (endpoint: string, requestBase64: string) => Promise<unknown>
  setAppearance?: (appearance: 'dark' | 'light') => void
}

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
