import { act, render } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { expect, it } from 'vitest'
import { registerOpenForm } from '@/shared/utils/openForms'
import { FormsInTheWay } from './FormsInTheWay'

it('asks also whoever leaves again before a busy page has drawn the first answer', async () => {
  const router = createMemoryRouter([{ path: '*', element: <FormsInTheWay /> }])
  render(<RouterProvider router={router} />)
  let asked = 0
  const release = registerOpenForm({
    hasChanges: () => true,
    leave: () => {
      asked += 1
      if (asked === 1) void router.navigate('/calendar')
    },
  })
  await act(() => router.navigate('/crew'))
  expect(asked).toBe(2)
  release()
})
