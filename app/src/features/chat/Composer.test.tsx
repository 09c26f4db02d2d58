import { act, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { keepDraft, readDraft } from '@/data/collab/chat/drafts'
import { Composer } from './Composer'

it('keeps a message until it has arrived: the page may close before', async () => {
  let arrive = () => {}
  const send = () =>
    new Promise<void>((resolve) => {
      arrive = resolve
    })
  render(<Composer projectId="p" label="Message" names={[]} unsent={[]} send={send} queue={vi.fn()} />)
  const field = screen.getByRole('textbox', { name: 'Message' })
  await userEvent.type(field, 'Six at the gate{Enter}Bring')
  expect(field).toHaveValue('Bring')
  expect(readDraft('p')).toBe('Six at the gate\nBring')
  arrive()
  await vi.waitFor(() => expect(readDraft('p')).toBe('Bring'))
})

it('lets go of a text that another window has sent', () => {
  keepDraft('p', 'Six at the gate')
  render(<Composer projectId="p" label="Message" names={[]} unsent={[]} send={vi.fn()} queue={vi.fn()} />)
  keepDraft('p', '')
  act(() => void window.dispatchEvent(new StorageEvent('storage')))
  expect(screen.getByRole('textbox', { name: 'Message' })).toHaveValue('')
})

it('takes whom a message offers with Enter, and sends one that calls somebody already', async () => {
  const send = vi.fn(async () => {})
  const names = ['Anna Falk', 'Ann Meyer']
  render(<Composer projectId="q" label="Message" names={names} unsent={[]} send={send} queue={vi.fn()} />)
  const field = screen.getByRole('textbox', { name: 'Message' })
  await userEvent.type(field, '@an{Enter}')
  expect(field).toHaveValue('@Anna Falk ')
  await userEvent.clear(field)
  await userEvent.type(field, 'Six, @ann{Enter}')
  expect(send).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ text: 'Six, @ann' }))
})
