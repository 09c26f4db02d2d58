/*
 * Changes a button's meaning between pointer down and click, and expects the click to reach its
 * handler all the same.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { Button } from '@/shared/components'

it('counts a press by keys also after somebody has let go of the pointer beside the button', () => {
  const log = vi.fn()
  const buttonFor = (take: string) => (
    <Button meaning={take} onClick={log}>
      Log take
    </Button>
  )
  const { rerender } = render(buttonFor('1'))
  fireEvent.pointerDown(screen.getByRole('button'))
  rerender(buttonFor('2'))
  // A detail of 0 is what a press by keys reports.
  fireEvent.click(screen.getByRole('button'), { detail: 0 })
  expect(log).toHaveBeenCalledOnce()
})
