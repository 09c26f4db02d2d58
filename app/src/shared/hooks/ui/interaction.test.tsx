/*
 * Tests the hooks for focus, scrolling, keys, breakpoints, favourites and state in the address by
 * what a user or a caller can notice. Hooks that need elements or a router get a small component
 * (`Trap`, `Bar`, `Page`, `Tool`); the others run through `renderHook`. The steps within a test
 * build on each other, so their order matters.
 */
import { act, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useRef, useState } from 'react'
import { createMemoryRouter, MemoryRouter, RouterProvider, useLocation } from 'react-router'
import { expect, it, vi } from 'vitest'
import { useBodyScrollLock } from './useBodyScrollLock'
import { useEscapeToClose } from './useEscapeToClose'
import { useFocusTrap } from './useFocusTrap'
import { useKeyboardVisible } from './useKeyboardVisible'
import { breakpointOf } from './useResponsive'
import { useSearchParamsState } from './useSearchParamsState'
import { useTablistKeyboardNav } from './useTablistKeyboardNav'
import { useToggleFavorite } from './useToggleFavorite'
import { decodeToolState, encodeToolState, useToolUrlSync } from './useToolUrlSync'

/**
 * The buttons carry the name of their trap, so that two traps on one page can be told apart by
 * text. `empty` leaves nothing inside that takes focus.
 */
function Trap({ name, active, empty }: { name: string; active: boolean; empty?: boolean }) {
  const ref = useRef<HTMLDivElement>(null)
  useFocusTrap(ref, active)
  return (
    <div ref={ref} data-testid={name}>
      {!empty && (
        <>
          <button type="button">{name} first</button>
          <button type="button">{name} last</button>
        </>
      )}
    </div>
  )
}

it('keeps focus in the newest trap and gives it back', async () => {
  // Both traps stay mounted throughout and only `active` changes, so focus moves by switching a
  // trap and not by its elements coming or going.
  const show = (outer: boolean, inner: boolean) => (
    <>
      <button type="button">page</button>
      <Trap name="outer" active={outer} />
      <Trap name="inner" active={inner} />
    </>
  )
  const { rerender } = render(show(false, false))
  screen.getByText('page').focus()
  rerender(show(true, false))
  expect(screen.getByText('outer first')).toHaveFocus()
  // Going back from the first button has to wrap to the last one, not leave for the page.
  await userEvent.tab({ shift: true })
  expect(screen.getByText('outer last')).toHaveFocus()
  // The inner trap starts while `outer last` has the focus, which is the place to return to later.
  rerender(show(true, true))
  // With two buttons, two steps lead from the first over the last to the first again.
  await userEvent.tab()
  await userEvent.tab()
  expect(screen.getByText('inner first')).toHaveFocus()
  // Focus returns to the button it left, not to the start of the outer trap, which then has to
  // wrap again by itself.
  rerender(show(true, false))
  expect(screen.getByText('outer last')).toHaveFocus()
  await userEvent.tab()
  expect(screen.getByText('outer first')).toHaveFocus()
  rerender(show(false, false))
  expect(screen.getByText('page')).toHaveFocus()
})

it('holds focus on a trap without anything to focus', async () => {
  render(<Trap name="empty" active empty />)
  // With no button to go to, the container itself has to take the focus.
  await userEvent.tab()
  expect(screen.getByTestId('empty')).toHaveFocus()
})

it('unlocks the page with the last lock', () => {
  // A value of its own shows that the last lock restores what was there. The count goes 1, 2, 1,
  // 0: the style is saved at the first step and put back at the last.
  document.body.style.overflow = 'scroll'
  const one = renderHook(() => useBodyScrollLock(true))
  const two = renderHook(() => useBodyScrollLock(true))
  one.unmount()
  expect(document.body.style.overflow).toBe('hidden')
  two.unmount()
  expect(document.body.style.overflow).toBe('scroll')
})

it('closes only one thing by one Escape', () => {
  const first = vi.fn()
  const second = vi.fn()
  renderHook(() => useEscapeToClose(first))
  renderHook(() => useEscapeToClose(second))
  // One event reaches both hooks; the one mounted first takes it, and the other must not hear of
  // it.
  fireEvent.keyDown(document, { key: 'Escape' })
  expect(first).toHaveBeenCalledOnce()
  expect(second).not.toHaveBeenCalled()
})

it('tells the on-screen keyboard from a page that is zoomed into', () => {
  // A real `EventTarget` lets the hook subscribe as in a browser, while the test sets the measures
  // itself.
  const viewport = Object.assign(new EventTarget(), { height: 800, offsetTop: 0, scale: 1 })
  vi.stubGlobal('visualViewport', viewport)
  vi.stubGlobal('innerHeight', 800)
  const { result } = renderHook(() => useKeyboardVisible())
  const resize = (height: number, scale: number) => {
    act(() => void Object.assign(viewport, { height, scale }).dispatchEvent(new Event('resize')))
    return result.current
  }
  // Of 800 pixels, 720 leave 80 hidden, too few for a keyboard; 450 leave 350, which count as one.
  // A height of 400 at scale 2 still spans 400 × 2 = 800, so nothing is hidden.
  expect([resize(720, 1), resize(450, 1), resize(400, 2)]).toEqual([false, true, false])
})

it('knows its breakpoints', () => {
  // The widths come in pairs around each limit: the last pixel of one range and the first of the
  // next.
  expect([767, 768, 1023, 1024, 1279, 1280].map(breakpointOf)).toEqual([
    'mobile',
    'tablet',
    'tablet',
    'laptop',
    'laptop',
    'desktop',
  ])
})

function Bar() {
  // This id belongs to no tab, yet one tab has to stay within reach of the Tab key.
  const [activeId, onSelect] = useState('gone')
  const tabIds = ['a', 'b', 'c']
  const { tablistRef, onKeyDown, getTabIndex } = useTablistKeyboardNav({ tabIds, activeId, onSelect })
  return (
    <div ref={tablistRef} role="tablist" tabIndex={-1} onKeyDown={onKeyDown}>
      {tabIds.map((id) => (
        <button key={id} type="button" role="tab" data-tab-id={id} tabIndex={getTabIndex(id)}>
          {id}
        </button>
      ))}
    </div>
  )
}

it('moves through tabs by keys', async () => {
  render(<Bar />)
  await userEvent.tab()
  expect(screen.getByText('a')).toHaveFocus()
  // Starting from `a`, the third step wraps from the last tab to the first, and the fourth wraps
  // back.
  for (const [key, tab] of [
    ['ArrowRight', 'b'],
    ['End', 'c'],
    ['ArrowRight', 'a'],
    ['ArrowLeft', 'c'],
    ['Home', 'a'],
  ] as const) {
    await userEvent.keyboard(`{${key}}`)
    expect(screen.getByText(tab)).toHaveFocus()
  }
})

function Page() {
  const [name, setName] = useSearchParamsState('name', 'nobody')
  const [, setView] = useSearchParamsState('view')
  return (
    <button
      type="button"
      onClick={() => {
        // Both setters run within one click, before anything renders. The second has to build on
        // the result of the first, or `name=Alexa` would come back.
        setName('')
        setView('list')
      }}
    >
      {name}
    </button>
  )
}

it('sets several values of the address in one go, and removes empty ones', async () => {
  // `keep` and the hash belong to neither setter and have to survive both.
  const router = createMemoryRouter([{ path: '/', element: <Page /> }], {
    initialEntries: ['/?name=Alexa&keep=1#part'],
  })
  render(<RouterProvider router={router} />)
  await userEvent.click(screen.getByText('Alexa'))
  expect(await screen.findByText('nobody')).toBeInTheDocument()
  expect(router.state.location).toMatchObject({ search: '?keep=1&view=list', hash: '#part' })
})

it('keeps other fields when a favourite changes', () => {
  let state: { items?: string[]; favoriteIds?: string[]; sort?: string } | null = null
  // Runs the update at once on the current state, so each toggle can be checked right after it.
  const setState = (update: (before: never) => typeof state) => {
    state = update(state as never)
  }
  // Renders the hook anew for each toggle, so that it sees the state of that moment.
  const toggle = () => renderHook(() => useToggleFavorite(state, setState)).result.current.toggleFavorite('x')
  toggle()
  expect(state).toEqual({ items: [], favoriteIds: ['x'] })
  // `items` is missing here and must not be added, unlike above, where the state began as null.
  state = { sort: 'name', favoriteIds: ['a', 'x'] }
  toggle()
  expect(state).toEqual({ sort: 'name', favoriteIds: ['a'] })
})

function Tool() {
  const [state, setState] = useState<object>({})
  useToolUrlSync({
    urlKey: 't',
    state,
    setState,
    serialize: encodeToolState,
    deserialize: decodeToolState<object>,
  })
  return (
    <button type="button" onClick={() => setState({})}>
      {JSON.stringify(state) + useLocation().search}
    </button>
  )
}

it('keeps the state of a tool in the address', async () => {
  // Letters beyond ASCII have to survive the way into the address and back.
  const text = encodeToolState({ lens: 'Zürich 50 mm ✓' })
  expect(decodeToolState(text)).toEqual({ lens: 'Zürich 50 mm ✓' })
  expect(encodeToolState({})).toBe('')
  // Anyone can edit an address, so text that can't be decoded gives null and doesn't throw.
  expect(decodeToolState('%%%')).toBeNull()

  render(
    <MemoryRouter initialEntries={[`/?t=${text}`]}>
      <Tool />
    </MemoryRouter>,
  )
  // The tool began with an empty object, so the lens shown here was read from the address.
  expect(screen.getByRole('button')).toHaveTextContent(`{"lens":"Zürich 50 mm ✓"}?t=${text}`)
  await userEvent.click(screen.getByRole('button'))
  // The pattern allows nothing after the braces: with an empty state the parameter has to leave
  // the address too, which may take a moment longer than the state.
  await waitFor(() => expect(screen.getByRole('button')).toHaveTextContent(/^{}$/))
})
