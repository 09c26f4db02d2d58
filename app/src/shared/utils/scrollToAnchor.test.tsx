/*
 * Clicks a rendered link, with scrolling and measured boxes replaced where a target exists, and
 * checks where the page, focus and address end up.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { scrollToAnchor } from './scrollToAnchor'

afterEach(() => vi.restoreAllMocks())

const Go = ({ to }: { to: string }) => (
  <a href={to} onClick={scrollToAnchor}>
    go
  </a>
)

const boxAt = (top: number, height = 0) => ({ top, height }) as DOMRect

// The header's 64 and the gap of 12 come off: 1000 - 76 = 924, while 50 - 76 is negative and stops
// at 0.
test.each([
  [1000, 924],
  [50, 0],
])('a section that begins at %i is shown below the header, at %i', (top, scrolled) => {
  const scrollTo = vi.spyOn(window, 'scrollTo').mockReturnValue()
  const steps = history.length
  render(
    <>
      <header />
      <Go to="/landing#part" />
      <section id="part" />
    </>,
  )
  const [header, section] = ['header', '#part'].map((name) => document.querySelector(name) as HTMLElement)
  vi.spyOn(header as HTMLElement, 'getBoundingClientRect').mockReturnValue(boxAt(0, 64))
  vi.spyOn(section as HTMLElement, 'getBoundingClientRect').mockReturnValue(boxAt(top))
  fireEvent.click(screen.getByText('go'))
  expect(scrollTo).toHaveBeenCalledWith(0, scrolled)
  expect(section).toHaveFocus()
  expect(location.hash).toBe('#part')
  expect(history.length).toBe(steps)
})

test('a link to a place that is not on the page is followed as usual', () => {
  render(<Go to="#gone" />)
  // fireEvent.click returns false once a handler has called preventDefault, so true means the link
  // keeps its default action.
  expect(fireEvent.click(screen.getByText('go'))).toBe(true)
})
