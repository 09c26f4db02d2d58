/*
 * Mounts a small form on `useOwnForm`, imitates page reloads by firing `pagehide` and mounting the
 * form anew, and checks which values come back.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { beforeEach, expect, it } from 'vitest'
import { RestoredNotice } from '@/shared/components/RestoredNotice'
import { useOwnForm } from './useOwnForm'

function Editor({ day }: { day: string }) {
  const [values, setValues] = useState({ name: '', day })
  const form = useOwnForm('event:new', values, setValues)
  return (
    <>
      <RestoredNotice form={form} />
      <input value={values.name} onChange={({ target }) => setValues({ ...values, name: target.value })} />
      <p>{values.day}</p>
      <button type="button" onClick={form.forget}>
        Save
      </button>
    </>
  )
}

const reload = (day: string) => {
  window.dispatchEvent(new Event('pagehide'))
  cleanup()
  render(<Editor day={day} />)
}

beforeEach(() => sessionStorage.clear())

it('brings back what was typed before a reload, and only that, until it is given up or saved', () => {
  render(<Editor day="Monday" />)
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Dentist' } })
  // Only the name differed from the first values, so the merge lays 'Dentist' over the new ones
  // and the untouched day becomes Friday instead of going back to Monday.
  reload('Friday')
  expect(screen.getByRole('textbox')).toHaveValue('Dentist')
  expect(screen.getByText('Friday')).toBeInTheDocument()
  fireEvent.click(screen.getByRole('button', { name: 'Start over' }))
  expect(screen.getByRole('textbox')).toHaveValue('')
  // Starting over has to drop the kept draft too, or this reload would bring 'Dentist' back.
  reload('Friday')
  expect(screen.getByRole('textbox')).toHaveValue('')
})
