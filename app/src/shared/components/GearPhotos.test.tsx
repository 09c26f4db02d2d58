import { act, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import { forgetGearPhotos, keepGearPhotos } from '@/core/owned-gear/photos'
import { toastStore } from '@/shared/services/showToast'
import { GearPhotos, type SmallPhoto } from './GearPhotos'

vi.mock('@/core/owned-gear/photos')

const photos: SmallPhoto[] = ['lens', 'hood'].map((id) => ({
  id,
  url: `{OPFS}:images/${id}.webp`,
  caption: null,
  uploaded_at: '',
}))

function Form({ takesPdfs }: { takesPdfs?: boolean }) {
  const [held, setHeld] = useState<readonly SmallPhoto[]>(photos)
  return (
    <>
      <GearPhotos photos={held} onChange={setHeld} label="Add" alt="" takesPdfs={takesPdfs ?? false} />
      <output>{held.map(({ id }) => id).join()}</output>
    </>
  )
}

it('deletes the file of a photo that stays removed, and keeps one that came back to its place in a form', async () => {
  render(<Form />)
  const remove = () => fireEvent.click(screen.getAllByLabelText('Delete photo')[0] as HTMLElement)
  const leave = () => act(async () => toastStore.setState([], true))
  remove()
  act(() => toastStore.getState()[0]?.action?.onClick())
  await leave()
  expect(screen.getByRole('status').textContent).toBe('lens,hood')
  expect(forgetGearPhotos).not.toHaveBeenCalled()

  remove()
  await leave()
  expect(forgetGearPhotos).toHaveBeenCalledExactlyOnceWith([
    expect.objectContaining({ photo_url: photos[0]?.url }),
  ])
})

it('keeps all pages of a long receipt, also beside photos', async () => {
  const references = Array.from({ length: 7 }, (_, page) => `{OPFS}:images/${page}.webp`)
  vi.mocked(keepGearPhotos).mockResolvedValue({ references })
  const { container } = render(<Form takesPdfs />)
  const receipt = new File(['%PDF'], 'bill.pdf', { type: 'application/pdf' })
  fireEvent.change(container.querySelector('input') as Element, { target: { files: [receipt] } })
  await vi.waitFor(() => expect(screen.getAllByLabelText('Delete photo')).toHaveLength(9))
  expect(screen.getByLabelText('Add')).toBeEnabled()
})
