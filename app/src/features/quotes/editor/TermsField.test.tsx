import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it } from 'vitest'
import type { Quote } from '@/data/records/customerQuotes'
import { TermsField } from './TermsField'

function Field({ language = 'en' }: Pick<Quote, 'language'>) {
  const [id, setId] = useState<string | null>(null)
  return <TermsField id={id} quote={{ id: 'q', language }} onChange={setId} />
}

it('adds the clauses for a crew engagement below own terms, and only once', async () => {
  render(<Field />)
  const terms = screen.getByRole<HTMLTextAreaElement>('textbox', { name: 'Your terms, printed in full' })
  await userEvent.type(terms, 'Tea at four.')
  const add = screen.getByRole('button', { name: 'Add clauses for a crew engagement' })
  await userEvent.click(add)
  await expect.poll(() => terms.value).toMatch(/^Tea at four\.\n\n1\. /)
  // Rates that the quote doesn't say are filled in by hand.
  await userEvent.click(terms)
  const filled = terms.value.replace('{{overtimeRate}}', '60 €')
  await userEvent.clear(terms)
  await userEvent.paste(filled)
  await new Promise((resolve) => setTimeout(resolve, 600)) // A double tap counts once anyway.
  await userEvent.click(add)
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(terms.value).toBe(filled)
})

it('puts the clauses in the place of those in the language that the quote had before', async () => {
  const { rerender } = render(<Field language="de" />)
  const terms = screen.getByRole<HTMLTextAreaElement>('textbox')
  const add = screen.getByRole('button', { name: 'Add clauses for a crew engagement' })
  await userEvent.click(add)
  await expect.poll(() => terms.value).toContain('1. Gegenstand')
  rerender(<Field language="en" />)
  await new Promise((resolve) => setTimeout(resolve, 600)) // A double tap counts once.
  await userEvent.click(add)
  await expect.poll(() => terms.value).toContain('1. Subject')
  expect(terms.value).not.toContain('1. Gegenstand')
})
