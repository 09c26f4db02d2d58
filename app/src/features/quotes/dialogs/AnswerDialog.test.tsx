import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import type { Quote } from '@/data/records/customerQuotes'
import { AnswerDialog } from './AnswerDialog'

it('asks before Escape takes the reason that somebody typed', async () => {
  const onClose = vi.fn()
  render(<AnswerDialog quote={{ id: 'q' } as Quote} answer="declined" onClose={onClose} />)
  await userEvent.type(screen.getByLabelText('Reason'), 'Too late{Escape}')
  await userEvent.click(await screen.findByRole('button', { name: 'Keep editing' }))
  expect(screen.getByLabelText('Reason')).toHaveValue('Too late')
  await userEvent.type(screen.getByLabelText('Reason'), '{Escape}')
  await userEvent.click(await screen.findByRole('button', { name: 'Discard' }))
  expect(onClose).toHaveBeenCalledOnce()
})
