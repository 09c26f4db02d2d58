/*
 * Checks how typed recipients are split and refused, and how a typed mail body becomes HTML.
 */
import { expect, test } from 'vitest'
import { validateRecipients } from './recipients'
import { renderMailBodyHtml } from './renderMailBodyHtml'

test('reads recipients as people type them, and says what is wrong', () => {
  expect(validateRecipients(['a@example.org, b@example.org', ''], 'To')).toEqual([
    'a@example.org',
    'b@example.org',
  ])
  expect(validateRecipients(undefined, 'Cc')).toEqual([])
  // Control characters are looked for before the shape of the address, so the line break gets its
  // own message. Eleven good addresses fail only at the count, which comes last.
  const cases: [unknown, string][] = [
    [[], 'To: at least one recipient required'],
    [[7], 'To: non-string recipient'],
    [['a@example.org\nBcc: b@example.org'], 'To: recipient contains control character (SEC-INV-009)'],
    [['nobody'], 'To: "nobody" is not a valid email'],
    [Array(11).fill('a@example.org'), 'To: max 10 recipients (got 11)'],
  ]
  for (const [list, message] of cases) expect(() => validateRecipients(list, 'To', true)).toThrow(message)
})

test('makes lists and emphasis of what was typed, and markup of nothing else', () => {
  // The empty line joins the paragraph before it, hence the `<br>` just before `</p>`.
  expect(renderMailBodyHtml('- one\n - **two** *now*\nThe <b>end\n\n1. first')).toBe(
    '<ul><li>one</li><li><strong>two</strong> <em>now</em></li></ul><p>The &lt;b&gt;end<br></p><ol><li>first</li></ol>',
  )
})
