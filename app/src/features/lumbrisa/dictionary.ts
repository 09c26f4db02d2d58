/*
 * Keeps the words of the page in German and English and offers them by locale. The German object
 * sets the shape: its type is derived from it, and the English one has to match it key by key. A
 * component gets one of the two as its texts and reads plain strings from it, so switching the
 * language means handing down the other object.
 */
import type { Locale } from '@/i18n'

/** The page speaks to one German production, whatever language the application has here. */
const german = {
  introTitle: 'Prompts für den Dreh',
  introLead: 'Hier bereitest du die Texte eines Drehtags für den Teleprompter vor.',
  introStep1: 'Trage deinen Namen, die Folge und das Drehdatum ein.',
  introStep2:
    'Füge für jeden Text einen Prompt hinzu und wähle, ob es ein Erklärstück oder eine Moderation ist.',
  introStep3: 'Bring die Prompts in die Reihenfolge des Drehs.',
  introStep4: 'Sende sie an die Produktion oder sichere sie als Dateien.',
  introNote: 'Alles bleibt auf diesem Gerät, bis du es sendest.',
  statusSent: 'Die Prompts sind bei der Produktion.',
  statusError: 'Die Prompts wurden nicht gesendet.',
  statusCaptcha: 'Bestätige zuerst, dass du ein Mensch bist.',
  statusNoPrompts: 'Schreib zuerst einen Text.',
  director: 'Regie',
  episode: 'Folge',
  shootDate: 'Drehdatum',
  prompts: 'Prompts',
  type: 'Art von Prompt {number}',
  explainer: 'Erklärstück',
  moderation: 'Moderation',
  title: 'Titel',
  content: 'Text',
  add: 'Prompt hinzufügen',
  remove: 'Prompt {number} löschen',
  up: 'Prompt {number} nach oben',
  down: 'Prompt {number} nach unten',
  save: 'Als Dateien sichern',
  send: 'An die Produktion senden',
  sending: 'Wird gesendet',
  language: 'Sprache',
}

/**
 * Derived from the German texts, so a key is added or removed there first. As the object isn't
 * declared const, the values count as plain strings, and a translation may say anything.
 */
export type Dictionary = typeof german

/**
 * The annotation makes a missing or misspelled key a type error, so no label can be forgotten in
 * translation. It doesn't look inside the strings: the {number} in type, remove, up and down has
 * to be kept by hand, or the label would lose the place of its prompt.
 */
const english: Dictionary = {
  introTitle: 'Prompts for the shoot',
  introLead: 'Prepare the teleprompter texts of a shooting day here.',
  introStep1: 'Enter your name, the episode and the shoot date.',
  introStep2: 'Add a prompt for each text, and say whether it is an explainer or a moderation.',
  introStep3: 'Put the prompts in the order of the shoot.',
  introStep4: 'Send them to the production, or save them as files.',
  introNote: 'Everything stays on this device until you send it.',
  statusSent: 'The production has the prompts.',
  statusError: 'The prompts were not sent.',
  statusCaptcha: 'Confirm first that you are a person.',
  statusNoPrompts: 'Write a text first.',
  director: 'Director',
  episode: 'Episode',
  shootDate: 'Shoot date',
  prompts: 'Prompts',
  type: 'Kind of prompt {number}',
  explainer: 'Explainer',
  moderation: 'Moderation',
  title: 'Title',
  content: 'Text',
  add: 'Add prompt',
  remove: 'Delete prompt {number}',
  up: 'Move prompt {number} up',
  down: 'Move prompt {number} down',
  save: 'Save as files',
  send: 'Send to the production',
  sending: 'Sending',
  language: 'Language',
}

/**
 * Record asks for an entry for each Locale, so a new application language fails to compile here
 * until it has its texts. The page still falls back to German at runtime, because a stored
 * language isn't checked by types.
 */
export const dictionaries: Record<Locale, Dictionary> = { de: german, en: english }
