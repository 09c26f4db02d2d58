/** React shows what has arrived up to 300 ms later; drawing it takes a slow device as long again. */
const untilShown = 600

let count = 0

/** Notes that a part of the screen can't be drawn before this has loaded. */
export function noteAwaited(loading: Promise<unknown>): void {
  count += 1
  const end = () => setTimeout(() => (count -= 1), untilShown)
  loading.then(end, end)
}

/** Whether a part of the screen is still on its way. */
export const isAnythingAwaited = (): boolean => count > 0
