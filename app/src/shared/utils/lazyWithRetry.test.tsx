/*
 * Checks what a page does when a chunk can't be loaded: reload once, show the error boundary's
 * fallback, or try again later. The real loader and boundary run with a faked reload, server
 * answer and network state. "loading" on screen means that the load was left pending for a reload,
 * "failed" that the error reached the boundary. The loader keeps its state in the module and its
 * reload mark in sessionStorage, so both are reset before each test.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { Suspense, startTransition } from 'react'
import { beforeEach, expect, type MockInstance, test, vi } from 'vitest'

let lazyWithRetry: typeof import('./lazyWithRetry').lazyWithRetry
let ErrorBoundary: typeof import('@/shared/components/ErrorBoundary').ErrorBoundary
/**
 * Fresh modules stand for a newly loaded page: the loader's variables start over, while
 * sessionStorage keeps the mark, as in a real reload. Both imports follow the same reset, so they
 * share the modules they have in common.
 */
async function loadPage() {
  vi.resetModules()
  lazyWithRetry = (await import('./lazyWithRetry')).lazyWithRetry
  ErrorBoundary = (await import('@/shared/components/ErrorBoundary')).ErrorBoundary
}

let reload: MockInstance
beforeEach(async () => {
  await loadPage()
  reload = vi.spyOn(window.location, 'reload').mockImplementation(() => {})
  // The server answers by default; otherwise a missing chunk would count as offline and cause no
  // reload.
  vi.stubGlobal('fetch', async () => new Response())
  sessionStorage.clear()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

function show(factory: () => Promise<{ default: () => React.ReactNode }>) {
  const Page = lazyWithRetry(factory)
  render(
    <ErrorBoundary fallback="failed">
      <Suspense fallback="loading">
        <Page />
      </Suspense>
    </ErrorBoundary>,
  )
}

const missingChunk = () => Promise.reject(new TypeError('error loading dynamically imported module: /a.js'))

test('missing chunks reload the page once; those still missing after that are shown as failed', async () => {
  show(missingChunk)
  show(missingChunk)
  await vi.waitFor(() => expect(reload).toHaveBeenCalled())
  expect(screen.getAllByText('loading')).toHaveLength(2)

  // On the second page the first failure finds and removes the mark and notes the time; the other
  // falls within 60 seconds of that.
  await loadPage()
  show(missingChunk)
  show(missingChunk)
  await vi.waitFor(() => expect(screen.getAllByText('failed')).toHaveLength(2))
  expect(reload).toHaveBeenCalledTimes(1)
  expect(sessionStorage).toHaveLength(0)
})

test('a fault in the page itself is shown at once, and so is a missing chunk that no reload can bring', async () => {
  // The match is case-sensitive: "failed to fetch" isn't "Failed to fetch", so this is no chunk
  // failure.
  show(() => Promise.reject(new Error('failed to fetch')))
  expect(await screen.findByText('failed')).toBeInTheDocument()
  // Not a spy on the real storage: that one would stay broken for the next test files.
  vi.stubGlobal('sessionStorage', {
    getItem: () => null,
    // A mark that can't be stored can't stop a reload loop, so none is started.
    setItem: () => {
      throw new Error('blocked')
    },
  })
  show(missingChunk)
  await vi.waitFor(() => expect(screen.getAllByText('failed')).toHaveLength(2))
  expect(reload).not.toHaveBeenCalled()
})

test('a network that leads nowhere costs nobody the page that still works', async () => {
  vi.stubGlobal('fetch', async () => {
    throw new TypeError('Failed to fetch')
  })
  show(missingChunk)
  expect(await screen.findByText('failed')).toBeInTheDocument()
  expect(reload).not.toHaveBeenCalled()
})

test('what fails to load beside an open dialog leaves that open', async () => {
  render(<div role="dialog" />)
  show(missingChunk)
  expect(await screen.findByText('failed')).toBeInTheDocument()
  expect(reload).not.toHaveBeenCalled()
})

test('a missing dialog closes, and leaves the page below it', async () => {
  const { DialogOnDemand } = await import('@/shared/components/DialogOnDemand')
  const Dialog = lazyWithRetry(missingChunk)
  const close = vi.fn()
  render(
    <DialogOnDemand onClose={close}>
      <Dialog />
    </DialogOnDemand>,
  )
  await vi.waitFor(() => expect(close).toHaveBeenCalledTimes(1))
  expect(sessionStorage).toHaveLength(0) // No reload is under way.
})

test('a missing page that is opened from a field reloads all the same: the field goes with the page before', async () => {
  const Page = lazyWithRetry(missingChunk)
  const pageOf = (content: React.ReactNode) => (
    <ErrorBoundary fallback="failed">
      <Suspense>{content}</Suspense>
    </ErrorBoundary>
  )
  const { rerender } = render(pageOf(<input />))
  screen.getByRole('textbox').focus()
  // The transition keeps the focused field on screen while the page loads, so the loader finds it
  // in use and passes the error on; the reload follows only after that.
  startTransition(() => rerender(pageOf(<Page />)))
  await vi.waitFor(() => expect(reload).toHaveBeenCalledTimes(1))
  expect(screen.queryByText('failed')).toBeNull()
})

test('a preload is fetched once and shown at once', async () => {
  const factory = vi.fn(async () => ({ default: () => 'page' }))
  const Page = lazyWithRetry(factory)
  await Promise.all([Page.preload(), Page.preload()])
  render(
    <Suspense>
      <Page />
    </Suspense>,
  )
  // getByText doesn't wait: the preloaded component has to be there on the first render.
  expect(screen.getByText('page')).toBeInTheDocument()
  expect(factory).toHaveBeenCalledTimes(1)
})

test('what failed to load without a network is loaded when there is one again', async () => {
  // Only the clock is faked, since findByText needs real timers.
  vi.useFakeTimers({ toFake: ['Date'] })
  let isOnline = false
  vi.spyOn(navigator, 'onLine', 'get').mockImplementation(() => isOnline)
  const Page = lazyWithRetry(() => (isOnline ? Promise.resolve({ default: () => 'page' }) : missingChunk()))
  render(
    <ErrorBoundary fallback="failed">
      <Suspense fallback="loading">
        <Page />
      </Suspense>
    </ErrorBoundary>,
  )
  expect(await screen.findByText('failed')).toBeInTheDocument()
  isOnline = true
  // Five seconds exceed the 1000 ms in which the loader repeats its failed answer.
  vi.setSystemTime(Date.now() + 5000)
  fireEvent(window, new Event('online'))
  expect(await screen.findByText('page')).toBeInTheDocument()
})

test('a network that comes back right after a failure reloads nobody’s page', async () => {
  let isOnline = false
  vi.spyOn(navigator, 'onLine', 'get').mockImplementation(() => isOnline)
  // Asking the server would bring the network back and so allow a reload; the loader must not ask
  // while the browser is offline.
  vi.stubGlobal('fetch', async () => {
    isOnline = true
    return new Response()
  })
  show(missingChunk)
  expect(await screen.findByText('failed')).toBeInTheDocument()
  expect(reload).not.toHaveBeenCalled()
})
