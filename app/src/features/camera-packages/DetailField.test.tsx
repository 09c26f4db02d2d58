import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { DetailField } from './DetailField'

it('opens for whoever may only read, where something stands behind it', () => {
  render(
    <ReadOnly value>
      <DetailField inDialog label="Special setups" summary="Car rig, crane">
        Take the hood off
      </DetailField>
      <DetailField inDialog label="Filters" summary="">
        Nothing
      </DetailField>
    </ReadOnly>,
  )
  fireEvent.click(screen.getByRole('button', { name: 'Special setups: Car rig, crane' }))
  expect(screen.getByText('Take the hood off')).toBeTruthy()
  expect(screen.getByRole<HTMLButtonElement>('button', { name: /Filters/, hidden: true }).disabled).toBe(true)
})
