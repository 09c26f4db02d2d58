import { eventBus } from '@/shared/services/eventBus'

/** Numbers and addresses of a link such as "mailto:ida@example.org,bo@example.org?subject=Monday". */
export function reachedBy(href: string): string[] {
  const [, reached = ''] = /^(?:tel|sms|mailto):([^?]*)/i.exec(href) ?? []
  return reached
    .split(',')
    .map((one) => {
      try {
        return decodeURIComponent(one).trim()
      } catch {
        return one.trim()
      }
    })
    .filter(Boolean)
}

/** Calls and messages begin with a link, wherever in the application it stands. */
export function followReached(): void {
  const note = async (reached: readonly string[]) => (await import('./noteReached')).noteReached(reached)
  document.addEventListener(
    'click',
    ({ target }) => {
      const link = target instanceof Element ? target.closest('a[href]') : null
      const reached = reachedBy(link?.getAttribute('href') ?? '')
      if (reached.length) void note(reached)
    },
    { capture: true },
  )
  eventBus.subscribe('contacts:reached', (reached) => void note(reached))
}
