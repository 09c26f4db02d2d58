import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { cameraCard } from '@/data/data-management'
import { CardDialog } from './CardDialog'

it('goes on counting from the number that the camera has given a card', () => {
  const card = cameraCard({ id: 'a', letter: 'A', name: 'Body' }, [])
  const save = vi.fn()
  render(<CardDialog card={card} repeated={new Set()} onSave={save} onClose={() => {}} />)
  fireEvent.change(screen.getByLabelText('Label on the card'), { target: { value: 'A004' } })
  fireEvent.click(screen.getByText('Save'))
  expect(save).toHaveBeenCalledWith({ cardLabel: 'A004', reelNumber: 4, reelOverridden: true })
})
