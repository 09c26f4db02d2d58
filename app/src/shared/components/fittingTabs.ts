/**
 * Chooses which tabs stay visible when a row is too narrow. If all fit, they all stay and no room
 * is kept for "More"; otherwise the active tab is set first and the others join it from the left
 * until one no longer fits. The result keeps the order of the tabs.
 */
interface Measured {
  id: string
  group?: string
  width: number
}

const gap = 2
const groupLine = 17

/** Which tabs stay in a row of this width; the active one always does. */
export function fittingTabs(
  tabs: readonly Measured[],
  activeId: string,
  available: number,
  moreWidth: number,
): string[] {
  const widthOf = (shown: readonly Measured[]) =>
    shown.reduce((sum, tab, index) => {
      // Compares with the tab shown before it, not with its neighbor in the full list, so hiding
      // tabs can change where a group line falls.
      const startsGroup = index > 0 && tab.group !== shown[index - 1]?.group
      return sum + tab.width + (index > 0 ? gap : 0) + (startsGroup ? groupLine : 0)
    }, 0)
  if (widthOf(tabs) <= available) return tabs.map((tab) => tab.id)
  let shown = tabs.filter((tab) => tab.id === activeId)
  for (const tab of tabs) {
    if (tab.id === activeId) continue
    // Filtering the full list puts the active tab back at its own place, even when it was chosen
    // first.
    const next = tabs.filter((other) => other === tab || shown.includes(other))
    // Stops at the first tab that does not fit, so a narrower one further on is not pulled forward
    // past it.
    if (widthOf(next) + gap + moreWidth > available) break
    shown = next
  }
  return shown.map((tab) => tab.id)
}
