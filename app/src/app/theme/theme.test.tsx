/*
 * Checks how a chosen look reaches the document, how a device change is handled and how colour
 * tokens are converted. A fake `matchMedia` stands in for the device: tests set `isDark` and then
 * call `changed` to play its event.
 */
import { act, render, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { colorToHex } from './colorToHex'
import { ThemeProvider } from './ThemeProvider'
import { useThemeState } from './useThemeState'

let isDark = false
let changed = () => {}
beforeEach(() => {
  isDark = false
  vi.stubGlobal('matchMedia', () => ({
    // A getter, so the answer follows `isDark` at the moment of asking.
    get matches() {
      return isDark
    },
    addEventListener: (_: string, listener: () => void) => {
      // One slot is enough, since each test mounts a single watcher.
      changed = listener
    },
    removeEventListener: () => {
      changed = () => {}
    },
  }))
})

test('the chosen look reaches the page, its next start and the bar around it', () => {
  const root = document.documentElement
  document.head.innerHTML = '<meta name="theme-color" content="#ececec">'
  root.style.setProperty('--v2-surface-base', '13 13 15')
  const { rerender } = render(<ThemeProvider initialTheme="pink">{null}</ThemeProvider>)
  expect([root.dataset.theme, root.className, localStorage.getItem('kvr-theme')]).toEqual([
    'pink',
    'light',
    'pink',
  ])
  // The token's 13, 13 and 15 are 0d, 0d and 0f in hex.
  expect(document.querySelector('meta')?.content).toBe('#0d0d0f')

  rerender(<ThemeProvider initialTheme="system">{null}</ThemeProvider>)
  expect(root.dataset.theme).toBe('light')
  isDark = true
  // The listener exists since the rerender to "system"; under "pink" nothing was subscribed.
  act(() => changed())
  expect([root.dataset.theme, root.className]).toEqual(['dark', 'dark'])
})

test('a device that turns dark leaves the choice to follow it', () => {
  const { result } = renderHook(useThemeState)
  isDark = true
  act(() => changed())
  expect(result.current.theme).toBe('system')
})

test('colour tokens become hex', () => {
  const cases = {
    '13, 13,15': '#0d0d0f',
    '#123456': '#123456',
    'rgb(1 2 3)': 'rgb(1 2 3)',
    '256 0 0': null,
    '1 2': null,
    'a b c': null,
    ' ': null,
  }
  for (const [input, output] of Object.entries(cases)) expect(colorToHex(input)).toBe(output)
})
