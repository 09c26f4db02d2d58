import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { eventBus } from '@/shared/services/eventBus'
import { showToast, toastStore } from '@/shared/services/showToast'
import { type ToastApi, ToastProvider, useToast } from './ToastContext'

let toast: ToastApi
function Screen() {
  toast = useToast()
  return null
}
const shown = () => screen.queryAllByRole('alert').map((element) => element.textContent)

beforeEach(() => {
  vi.useFakeTimers()
  toastStore.setState([], true)
  render(
    <ToastProvider>
      <Screen />
    </ToastProvider>,
  )
})

describe('toasts', () => {
  it('go after their time, but not while somebody points at them', () => {
    act(() => void toast.success('Saved'))
    fireEvent.pointerEnter(screen.getByRole('region'), { pointerType: 'mouse' })
    act(() => void vi.advanceTimersByTime(60_000))
    expect(shown()).toEqual(['Saved'])
    fireEvent.pointerLeave(screen.getByRole('region'))
    act(() => void vi.advanceTimersByTime(3999))
    expect(shown()).toEqual(['Saved'])
    act(() => void vi.advanceTimersByTime(1))
    expect(shown()).toEqual([])
  })

  it('are three at most; what persists stays longest', () => {
    act(() => {
      showToast({ message: 'Reload now', persist: true })
      for (const text of ['one', 'two', 'three']) toast.info(text)
    })
    expect(shown()).toEqual(['Reload now', 'two', 'three'])
    act(() => void vi.advanceTimersByTime(4000))
    expect(shown()).toEqual(['Reload now'])
  })

  it('offer one action, which also closes them; without one, "Redo"', () => {
    const undo = vi.fn()
    const onRedo = vi.fn()
    act(() => void toast.info('Item deleted', { action: { label: 'Undo', onClick: undo }, onRedo }))
    expect(screen.queryByText('Redo')).toBeNull()
    fireEvent.click(screen.getByText('Undo'))
    act(() => void toast.undoRedo('Undid: Delete item', { duration: 9000, onRedo }))
    fireEvent.click(screen.getByRole('button', { name: 'Redo action' }))
    expect([undo.mock.calls.length, onRedo.mock.calls.length]).toEqual([1, 1])
    expect(shown()).toEqual([])
  })

  it('give the focus back to the page when somebody presses their button by key', () => {
    const before = document.createElement('button')
    document.body.prepend(before)
    act(() => void toast.info('Item deleted', { action: { label: 'Undo', onClick: () => {} } }))
    screen.getByText('Undo').focus()
    fireEvent.click(screen.getByText('Undo'))
    act(() => void vi.advanceTimersByTime(100))
    expect(document.activeElement).toBe(before)
    before.remove()
  })

  it('tell only the latest step back', () => {
    act(() => {
      toast.info('Offline')
      for (const step of ['one', 'two', 'three']) toast.undoRedo(step)
    })
    expect(shown()).toEqual(['Offline', 'three'])
  })

  it('lead from their code to what the guide says of it', () => {
    const open = vi.fn()
    const stop = eventBus.subscribe('page:open', open)
    act(() => void toast.error('No room left', { code: 'QUOTA_EXCEEDED' }))
    fireEvent.click(screen.getByRole('link', { name: 'QUOTA_EXCEEDED' }))
    stop()
    expect(open).toHaveBeenCalledWith({ to: '/documentation/user/error_codes#storage-errors' })
  })

  it('show whatever was caught', () => {
    act(() => void toast.error(new TypeError(''), { title: new Error('Not saved') }))
    expect(shown()).toEqual(['Not savedTypeError'])
  })
})
