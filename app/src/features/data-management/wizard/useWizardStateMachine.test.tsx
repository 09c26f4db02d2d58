/*
 * Runs the hook through refused, backward and forward moves. The guards write down their id when
 * asked, so the test can check which steps were asked and in what order.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { useWizardStateMachine } from './useWizardStateMachine'

it('asks all steps on the way forward, stops at the first that refuses, and lets everybody go back', () => {
  const asked: string[] = []
  const guard = (id: string, answer: () => boolean) => () => {
    asked.push(id)
    return answer()
  }
  let hasFolders = false
  const onAnnounce = vi.fn()
  const { result } = renderHook(() =>
    useWizardStateMachine({
      onAnnounce,
      guards: {
        'shooting-day': guard('shooting-day', () => true),
        'folder-structure': guard('folder-structure', () => hasFolders),
        review: guard('review', () => true),
      },
    }),
  )
  const go = (id: string) => {
    let hasMoved = false
    act(() => {
      hasMoved = result.current.goToStep(id)
    })
    return hasMoved
  }
  expect(go('review')).toBe(false)
  expect(asked).toEqual(['shooting-day', 'folder-structure'])
  // data-project is where the hook still stands, so no step lies on the way and the call succeeds
  // without an announcement. An unknown id has place -1 and is refused.
  expect([go('data-project'), go('nowhere')]).toEqual([true, false])
  expect(onAnnounce).not.toHaveBeenCalled()

  hasFolders = true
  expect(go('review')).toBe(true)
  expect(onAnnounce).toHaveBeenCalledWith('Step 4 of 7: review')
  asked.length = 0
  expect(go('data-project')).toBe(true)
  // From place 3 back to place 0 the hook slices from 4 to 1, which is empty, so no guard runs.
  expect(asked).toEqual([])
})
