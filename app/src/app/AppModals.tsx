import { Suspense, useCallback, useEffect, useRef, useState } from 'react'
import { useStore } from 'zustand'
import { useTranslation } from '@/i18n'
import { ErrorState } from '@/shared/components'
import { ErrorBoundary } from '@/shared/components/ErrorBoundary'
import { eventBus } from '@/shared/services/eventBus'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { reloadApp } from '@/shared/utils/reloadApp'
import { whenIdle } from '@/shared/utils/whenIdle'
import { insideStore } from './boot/insideStore'
import { globalModals } from './collected'
import './AppModals.css'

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

/** The dialogs that open over any page. One that fails to load takes only itself down. */
export function AppModals() {
  const { t } = useTranslation()
  // The first screen does not wait for dialogs that nobody has opened.
  const [isStarted, setIsStarted] = useState(false)
  const start = useCallback(() => setIsStarted(true), [])
  useEffect(() => whenIdle(start), [start])
  const openEarlySearch = useEarlySearch(start)
  // Nobody may have asked for the dialog that fails: its message must not stay in front of the page.
  const [isFailureClosed, setIsFailureClosed] = useState(false)
  const isInside = useStore(insideStore)
  if (!isStarted) return null
  const needed = isInside ? containers : containers.filter(({ name }) => name === 'Tooltips')

  const failure = !isFailureClosed && (
    <div className="ui-modal-failure ui-card">
      <ErrorState
        title={t('errors.modal.title', 'Dialog failed to load')}
        description={t(
          'errors.modal.description',
          'This dialog could not load. Refresh the page and try again.',
        )}
        primaryAction={{ label: t('errors.modal.refresh', 'Refresh page'), onClick: () => reloadApp() }}
        secondaryAction={{ label: t('ui.close', 'Close'), onClick: () => setIsFailureClosed(true) }}
      />
    </div>
  )
  return needed.map(({ name, Container }) => (
    <ErrorBoundary key={name} fallback={failure}>
      <Suspense fallback={null}>
        <Container />
        {name.startsWith('QuickSearch') && <Mounted onMount={openEarlySearch} />}
      </Suspense>
    </ErrorBoundary>
  ))
}
