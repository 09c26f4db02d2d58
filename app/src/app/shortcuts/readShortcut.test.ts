import { expect, test } from 'vitest'
import { readShortcut } from './readShortcut'

const plain = { key: '', code: '', ctrlKey: false, metaKey: false, altKey: false, shiftKey: false }

test.each([
  ['Ctrl+K', { key: 'k', ctrlKey: true }, 'quick-search'],
  ['Ctrl+Shift+K, the browser tools', { key: 'K', ctrlKey: true, shiftKey: true }, null],
  ['Ctrl+Alt+N on a Mac keyboard', { key: 'Dead', code: 'KeyN', ctrlKey: true, altKey: true }, 'new-project'],
  ['Ctrl and backslash by AltGr', { key: '\\', code: 'Minus', ctrlKey: true, altKey: true }, 'toggle-theme'],
  ['Ctrl+Shift+7, the German slash', { key: '/', code: 'Digit7', ctrlKey: true, shiftKey: true }, 'find'],
  ['Alt+1', { key: '¡', code: 'Digit1', altKey: true }, 'skip-to-main'],
  ['a letter alone', { key: 'k', code: 'KeyK' }, null],
])('%s', (_name, press, action) => {
  expect(readShortcut({ ...plain, ...press }, false)).toBe(action)
})
