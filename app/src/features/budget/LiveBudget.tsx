import { createContext, type ReactNode, useContext, useLayoutEffect, useState } from 'react'
import { createStore, type StoreApi, useStore } from 'zustand'
import type { Budget } from './useBudget'

const Live = createContext<StoreApi<Budget> | null>(null)

/**
 * The budget with each typed digit, for the few places that show it at once. A context that changed would
 * have React look for them in all rows.
 */
export function LiveBudget({ budget, children }: { budget: Budget; children: ReactNode }) {
  const [store] = useState(() => createStore(() => budget))
  useLayoutEffect(() => store.setState(budget, true), [store, budget])
  return <Live value={store}>{children}</Live>
}

export function useLiveBudget(): Budget {
  const store = useContext(Live)
  if (!store) throw new Error('Only within LiveBudget')
  return useStore(store)
}
