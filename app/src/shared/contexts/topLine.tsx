import type { LucideIcon } from 'lucide-react'
import { createContext, type ReactNode, useEffect } from 'react'
import { createPortal } from 'react-dom'
import { useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'

export interface TopLineText {
  title?: string
  subtitle?: string
  /** Where the page's back arrow leads, if its address alone does not tell. */
  parent?: string
}

/** What the frame offers in the top line on some pages, such as the company whose books are open. */
export interface TopLineEntry {
  label: string
  icon: LucideIcon
  onSelect: () => void
}

interface TopLineValue extends TopLineText {
  /** Where the line takes actions of the page; null while it is not shown. */
  slot: HTMLElement | null
  entry: TopLineEntry | null
  /** The page has a "…" there, which takes in what else the line would show. */
  hasMenu: boolean
}

const store = createStore<TopLineValue>(() => ({ slot: null, entry: null, hasMenu: false }))

/** What the frame reads; pages use `useTopLine` and `TopLineActions`. */
export const useTopLineValue = () => useStore(store)
export const setTopLineSlot = (slot: HTMLElement | null) => store.setState({ slot })
export const setTopLineEntry = (entry: TopLineEntry | null) => store.setState({ entry })
export const noteTopLineMenu = (hasMenu: boolean) => store.setState({ hasMenu })

/** Whether something stands in that line. */
export const InTopLine = createContext(false)

/**
 * Names the page in the line above it, which phones and tablets show in place of the page's own title.
 * Without it the line carries the name of the page's address. In a project it keeps the project's name.
 */
export function useTopLine({ title, subtitle, parent }: TopLineText): void {
  useEffect(() => {
    store.setState({ title, subtitle, parent })
    return () => store.setState({ title: undefined, subtitle: undefined, parent: undefined })
  }, [title, subtitle, parent])
}

/** One or two icon buttons at the end of that line. They are not shown where there is no such line. */
export function TopLineActions({ children }: { children: ReactNode }) {
  const { slot } = useTopLineValue()
  return slot && createPortal(<InTopLine value>{children}</InTopLine>, slot)
}
