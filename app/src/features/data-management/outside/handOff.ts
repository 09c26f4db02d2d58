import { pause } from '@/shared/utils/pause'
export interface HandOff {
  /** Names the source in Offshoot, and by it the session of this card: see `writeSourceLabel`. */
  label: string
  destinations: readonly { drive: string; folder: string }[]
}

/** Some systems cut longer addresses off. */
const longestCall = 8000
const pauseMs = 1500
const patienceMs = 800

/** What Offshoot has to hold isn't published: whoever learns more changes it here. */
const actionsOf = ({ label, destinations }: HandOff): object[] => [
  { action: 'add-source', label },
  ...destinations.map(({ drive, folder }) => ({ action: 'add-destination', drive, folder })),
]

const addressOf = (actions: readonly object[]) =>
  `offshoot://?actions=${encodeURIComponent(JSON.stringify(actions))}`

/** The addresses to open, one after another. */
export function offshootCalls(card: HandOff): string[] {
  const calls: object[][] = [[]]
  for (const action of actionsOf(card)) {
    const last = calls.at(-1) as object[]
    if (last.length && addressOf([...last, action]).length > longestCall) calls.push([action])
    else last.push(action)
  }
  return calls.map(addressOf)
}

/** Opens an address in a frame of its own: otherwise the page would ask whether to leave it. */
function openAddress(address: string): void {
  const frame = document.createElement('iframe')
  frame.hidden = true
  frame.src = address
  document.body.append(frame)
  setTimeout(() => frame.remove(), pauseMs)
}

/** Another application, or the browser's question about it, takes the focus. */
async function losesFocus(): Promise<boolean> {
  const abort = new AbortController()
  const { signal } = abort
  const lost = new Promise<boolean>((resolve) => {
    window.addEventListener('blur', () => resolve(true), { signal })
    document.addEventListener('visibilitychange', () => resolve(true), { signal })
  })
  const answer = await Promise.race([lost, pause(patienceMs).then(() => false)])
  abort.abort()
  return answer
}

/** Answers whether an application took it. */
export async function openInOffshoot(card: HandOff): Promise<boolean> {
  const [first = '', ...rest] = offshootCalls(card)
  openAddress(first)
  if (!(await losesFocus())) return false
  for (const address of rest) {
    await pause(pauseMs)
    openAddress(address)
  }
  return true
}
