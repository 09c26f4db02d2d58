/*
 * Puts a step's settings into one short line of text. The first that applies wins: work by hand, a
 * password to ask for, another thing to ask for, texts, choices, and last the tool's own summary.
 */
import type { PdfTool } from '@/data/pdf-tools'
import type { Translate } from '@/i18n'
import { askedOptions, isByHand } from './steps'

/** What a step is set to, in a few words: "CONFIDENTIAL", "Asks for a password". */
export function describeStep(tool: PdfTool, values: Readonly<Record<string, unknown>>, t: Translate): string {
  if (isByHand(tool)) return t('workflowEditor.byHand', 'Waits for you')
  const asked = askedOptions(tool, values).map((id) => tool.options[id]?.kind)
  if (asked.includes('password')) return t('workflowEditor.asksPassword', 'Asks for a password')
  if (asked.length) return t('workflowEditor.asksFile', 'Asks for a file')
  const shown = Object.entries(tool.options).filter(([, option]) => option.isShown?.(values) !== false)
  const texts = shown.flatMap(([id, { kind }]) =>
    (kind === 'text' || kind === 'pages') && values[id] ? [String(values[id])] : [],
  )
  const choices = shown.flatMap(([id, option]) =>
    option.kind === 'choice'
      ? (option.choices.find(({ value }) => value === values[id])?.label(t) ?? [])
      : [],
  )
  // Choices count only where no text is set, and two entries at most are shown.
  return (texts.length ? texts : choices).slice(0, 2).join(', ') || tool.summary(t)
}
