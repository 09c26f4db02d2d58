import type { Context, ReactNode } from 'react'
import { type AppContextValue, appContexts } from '@/shared/contexts/appContexts'

const innermostFirst = (Object.keys(appContexts) as (keyof AppContextValue)[]).reverse()

interface AppContextProviderProps {
  children: ReactNode
  value: AppContextValue
}

/** Hands each domain down through a context of its own, so that a change renders only its readers. */
export function AppContextProvider({ children, value }: AppContextProviderProps) {
  let tree = children
  for (const name of innermostFirst) {
    const Slice = appContexts[name] as Context<AppContextValue[typeof name] | null>
    tree = <Slice value={value[name]}>{tree}</Slice>
  }
  return tree
}
