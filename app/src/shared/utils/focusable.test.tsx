import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { keepFocus } from './focusable'

const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

it('leads on in a dialog that takes a lost focus itself, at once and with the next frame', async () => {
  render(
    <div role="dialog" tabIndex={-1}>
      <button
        type="button"
        onClick={({ currentTarget }) => {
          const dialog = screen.getByRole('dialog')
          keepFocus(currentTarget)
          currentTarget.remove()
          dialog.focus()
          requestAnimationFrame(() => dialog.focus())
        }}
      >
        Start over
      </button>
      <input />
    </div>,
  )
  const button = screen.getByRole('button')
  button.focus()
  fireEvent.click(button)
  await nextFrame()
  await nextFrame()
  expect(screen.getByRole('textbox')).toHaveFocus()
})
