import { type KeyboardEvent, useRef } from 'react'

interface TablistOptions {
  tabIds: readonly string[]
  activeId: string
  onSelect: (id: string) => void
}

/** Arrow keys, Home and End for an element with role "tablist" whose tabs carry `data-tab-id`. */
export function useTablistKeyboardNav({ tabIds, activeId, onSelect }: TablistOptions) {
  const tablistRef = useRef<HTMLDivElement>(null)
  const position = Math.max(0, tabIds.indexOf(activeId))

  const onKeyDown = (event: KeyboardEvent) => {
    const last = tabIds.length - 1
    const targets: Record<string, number> = {
      Home: 0,
      End: last,
      ArrowRight: position === last ? 0 : position + 1,
      ArrowLeft: position === 0 ? last : position - 1,
    }
    const target = Object.hasOwn(targets, event.key) ? tabIds[targets[event.key] ?? 0] : undefined
    if (target === undefined) return
    event.preventDefault()
    if (target !== activeId) onSelect(target)
    const tabs = tablistRef.current?.querySelectorAll<HTMLElement>('[role="tab"]') ?? []
    for (const tab of tabs) {
      if (tab.dataset.tabId === target) tab.focus()
    }
  }

  /** Only one tab can be reached with the Tab key; the others with the arrows. */
  const getTabIndex = (id: string) => (id === tabIds[position] ? 0 : -1)

  return { tablistRef, onKeyDown, getTabIndex }
}
