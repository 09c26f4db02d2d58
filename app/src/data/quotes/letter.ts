import type { Quote } from '@/data/records/customerQuotes'

const words = {
  de: {
    subject: 'Angebot {{quoteNumber}}',
    greeting: 'Guten Tag,',
    opening: 'anbei erhalten Sie unser Angebot {{quoteNumber}}{{project}}. Es gilt bis zum {{validUntil}}.',
    link: 'Ansehen, auswählen und annehmen:\n{{quoteLink}}',
    end: 'Mit freundlichen Grüßen',
    project: ' für „{{name}}“',
  },
  en: {
    subject: 'Quote {{quoteNumber}}',
    greeting: 'Hello,',
    opening: 'Please find attached our quote {{quoteNumber}}{{project}}. It is valid until {{validUntil}}.',
    link: 'Read, choose and accept it here:\n{{quoteLink}}',
    end: 'Kind regards',
    project: ' for “{{name}}”',
  },
}

/** The mail that brings a quote. Number, last day and link stay in braces until they are known. */
export function buildQuoteLetter(
  { language = 'de' }: Quote,
  senderName: string,
  projectName: string | undefined,
) {
  const text = words[language]
  const project = projectName ? text.project.replace('{{name}}', () => projectName) : ''
  return {
    subject: text.subject,
    text: [
      text.greeting,
      text.opening.replace('{{project}}', () => project),
      text.link,
      [text.end, senderName].filter(Boolean).join('\n'),
    ].join('\n\n'),
  }
}

/** Fills in all at once. Without a link the paragraph that leads to it goes. */
export function fillQuoteLetter(
  text: string,
  values: { quoteLink: string | null; [name: string]: string | null },
): string {
  const paragraphs = text
    .split('\n\n')
    .filter((part) => values.quoteLink || !/\{\{\s*quoteLink\s*\}\}/.test(part))
  return paragraphs
    .join('\n\n')
    .replace(/\{\{\s*(\w+)\s*\}\}/g, (whole, name: string) =>
      Object.hasOwn(values, name) ? (values[name] ?? '') : whole,
    )
}
