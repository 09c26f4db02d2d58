import { html } from 'hono/html'
import type { Language } from '../mail/texts'

const texts: Record<Language, { title: string; text: string }> = {
  en: { title: 'This link no longer works', text: 'Ask whoever sent it for a new one.' },
  de: { title: 'Dieser Link geht nicht mehr', text: 'Wer ihn geschickt hat, kann einen neuen schicken.' },
}

/** For people who open the address of a paper that was taken down, such as a call sheet on a phone. */
export function deadLinkPage(language: Language) {
  const { title, text } = texts[language]
  return html`<!doctype html><html lang="${language}"><meta charset="utf-8">
    <meta name="viewport" content="width=device-width"><meta name="color-scheme" content="light dark">
    <title>${title}</title>
    <body style="font: 18px/1.5 system-ui, sans-serif; max-width: 30rem; margin: 20vh auto; padding: 0 1.5rem">
    <h1 style="font-size: 1.5rem">${title}</h1><p>${text}</p></html>`
}
