import { Suspense, useCallback, useEffect, useRef, useState } from 'react'
import { useStore } from 'zustand'
import { ErrorBoundary } from '@/shared/components/ErrorBoundary'
import { eventBus } from '@/shared/services/eventBus'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { insideStore } from './boot/insideStore'
import { globalModals } from './collected'
import { MissingDialog } from './MissingDialog'
import { whenPageStands } from './routes/screens'

const containers = globalModals.map(({ name, load }) => ({
  name,
  Container: lazyWithRetry(load, { componentName: name }),
}))

/** Who asks for the search before its dialog is there gets it as soon as it is. Answers what to call then. */
function useEarlySearch(start: () => void): () => void {
  const state = useRef<'waits' | 'wanted' | 'ready'>('waits')
  useEffect(
    () =>
      eventBus.subscribe('quick-search:open', () => {
        if (state.current === 'ready') return
        state.current = 'wanted'
        start()
      }),
    [start],
  )
  return useCallback(() => {
    const isWanted = state.current === 'wanted'
    state.current = 'ready'
    if (isWanted) eventBus.publish('quick-search:open')
  }, [])
}

/** Stands behind a component, so that its effects have run. */
function Mounted({ onMount }: { onMount: () => void }) {
  useEffect(onMount, [onMount])
  return null
}

/** Stands in place of a dialog that failed to load, until that is tried again. */
function Missing({ name, onChange }: { name: string; onChange: (change: Missed) => void }) {
  useEffect(() => {
    onChange((missing) => new Set(missing).add(name))
    return () => onChange((missing) => new Set([...missing].filter((other) => other !== name)))
  }, [name, onChange])
  return null
}
type Missed = (missing: ReadonlySet<string>) => ReadonlySet<string>

/** The dialogs that open over any page. One that fails to load takes only itself down. */
export function AppModals() {
  // The first screen does not wait for dialogs that nobody has opened.
  const [isStarted, setIsStarted] = useState(false)
  const start = useCallback(() => setIsStarted(true), [])
  useEffect(() => whenPageStands(start), [start])
  const openEarlySearch = useEarlySearch(start)
  const [missing, setMissing] = useState<ReadonlySet<string>>(new Set())
  const isInside = useStore(insideStore)
  const needed = isInside ? containers : containers.filter(({ name }) => name === 'Tooltips')
  return (
    <>
      <MissingDialog missing={missing} />
      {isStarted &&
        needed.map(({ name, Container }) => (
          <ErrorBoundary key={name} fallback={<Missing name={name} onChange={setMissing} />}>
            <Suspense fallback={null}>
              <Container />
              {name.startsWith('QuickSearch') && <Mounted onMount={openEarlySearch} />}
            </Suspense>
          </ErrorBoundary>
        ))}
    </>
  )
}
