/*
 * Readies the page for component tests: it empties storage and document, gives elements fixed
 * sizes and unmounts what each test has rendered.
 */
import '@testing-library/jest-dom/vitest'
import { cleanup, configure } from '@testing-library/react'
import { afterEach } from 'vitest'

configure({ asyncUtilTimeout: 20_000 })
localStorage.clear()
sessionStorage.clear()
document.body.replaceChildren()
for (const name of document.documentElement.getAttributeNames())
  document.documentElement.removeAttribute(name)
// Without layout, virtual lists would stay empty.
const sizes = { clientWidth: 800, clientHeight: 600, offsetWidth: 800, offsetHeight: 30 }
// Configurable, because defining these getters again on the same prototype would otherwise throw.
for (const [name, value] of Object.entries(sizes))
  Object.defineProperty(HTMLElement.prototype, name, { configurable: true, get: () => value })
afterEach(cleanup)
