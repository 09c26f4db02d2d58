import { eventBus } from './eventBus'

/** Opens a mail in the person's own program, and says whom it goes to. Where people press a link, that says it by itself. */
export function openMailProgram(link: string, people: readonly string[]): void {
  eventBus.publish('contacts:reached', people)
  window.location.href = link
}
