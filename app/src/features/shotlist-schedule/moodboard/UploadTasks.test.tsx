/*
 * Renders twenty failed uploads and checks that three are named, seventeen are counted, and one
 * press dismisses the counted ones.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { UploadTasks } from './UploadTasks'
import type { BoardItems } from './useBoardItems'

it('names a few of many pictures that were not saved, and lets go of the others at once', () => {
  const tasks = Array.from({ length: 20 }, (_, index) => ({
    id: `${index}`,
    file: new File([], `still ${index}.jpg`),
    status: 'error',
  }))
  const dismiss = vi.fn()
  render(<UploadTasks actions={{ tasks, dismiss } as unknown as BoardItems} />)
  expect(screen.getAllByText(/^still/)).toHaveLength(3)
  expect(screen.getByText('17 more were not saved')).toBeTruthy()
  // The last Dismiss belongs to the summary row, so the three named pictures must stay out of the
  // calls.
  fireEvent.click(screen.getAllByText('Dismiss').at(-1) as HTMLElement)
  expect(dismiss.mock.calls.map(([id]) => id)).toEqual(tasks.slice(3).map(({ id }) => id))
})
