/*
 * Reads the few CSS declarations that matter for a book's text and tells which of them hold for an
 * element. Sheets go in through add, in their order, since later rules overlay earlier ones with
 * the same selector. After that, find merges the matching rules with the element's own style
 * attribute.
 */
import type { Paragraph } from '../content'
import type { Look } from './BookWriter'

/** What a style sheet says about an element, as far as it counts here. */
export interface StyleRule {
  look?: Look
  /**
   * Left is kept as a value of its own, so that it can replace a center from an earlier rule.
   */
  align?: Paragraph['align'] | 'left'
  isHidden?: boolean
  startsPage?: boolean
  /** Whether the list's items have neither numbers nor bullets. */
  isBareList?: boolean
}

const alignments = ['left', 'center', 'right', 'justify'] as const

function readRule(declarations: string): StyleRule {
  const look: Look = {}
  const rule: StyleRule = { look }
  for (const declaration of declarations.split(';')) {
    const [name = '', value = ''] = declaration
      .toLowerCase()
      .split(':', 2)
      .map((part) => part.trim())
    const says = (pattern: RegExp) => pattern.test(value)
    // Any other weight sets false rather than nothing, so a later "normal" undoes an earlier
    // "bold".
    if (name === 'font-weight') look.bold = says(/^(bold|[6-9]00)/)
    else if (name === 'font-style') look.italics = says(/^(italic|oblique)/)
    else if (name.startsWith('text-decoration')) {
      if (says(/underline/)) look.underline = true
      if (says(/line-through/)) look.strike = true
    } else if (name === 'vertical-align' && says(/^(super|sub)/)) look.script = says(/^super/) ? 'sup' : 'sub'
    else if (name === 'text-align') rule.align = alignments.find((align) => value.startsWith(align))
    else if (name === 'display') rule.isHidden = says(/^none/)
    else if (name.startsWith('list-style')) rule.isBareList = says(/none/)
    else if (/^(page-)?break-before$/.test(name)) rule.startsPage = says(/^(always|page|left|right|recto)/)
  }
  return rule
}

/**
 * Lays the second rule over the first, field by field. An unknown alignment such as "start" is
 * undefined and must not erase a known one.
 */
const merge = (first: StyleRule, second: StyleRule): StyleRule => ({
  ...first,
  ...Object.fromEntries(Object.entries(second).filter(([, value]) => value !== undefined)),
  look: { ...first.look, ...second.look },
})

/** Books say by classes what is italic or centered. Only plain selectors count: "p", ".note", "p.note". */
export class StyleSheet {
  #rules = new Map<string, StyleRule>()
  #inline = new Map<string, StyleRule>()

  add(css: string): void {
    // Matches innermost braces only, so rules within a media block are read like those outside it.
    for (const [, selectors = '', declarations = ''] of css
      .replace(/\/\*[\s\S]*?\*\//g, '')
      .matchAll(/([^{};]+)\{([^{}]*)\}/g)) {
      const rule = readRule(declarations)
      for (const selector of selectors.toLowerCase().split(',')) {
        const key = selector.trim()
        if (/^[\w-]*(\.[\w-]+)?$/.test(key)) this.#rules.set(key, merge(this.#rules.get(key) ?? {}, rule))
      }
    }
  }

  find(element: string, { class: classes = '', style }: Readonly<Record<string, string>>): StyleRule {
    const names = classes.toLowerCase().split(/\s+/).filter(Boolean)
    // From the weakest to the strongest: for a p with class "note" these are "p", ".note",
    // "p.note", and later ones win.
    const keys = [element, ...names.map((name) => `.${name}`), ...names.map((name) => `${element}.${name}`)]
    let found: StyleRule = {}
    for (const key of keys) {
      const rule = this.#rules.get(key)
      if (rule) found = merge(found, rule)
    }
    if (!style) return found
    // Many elements repeat the same style text, so each distinct text is parsed once.
    const own = this.#inline.get(style) ?? readRule(style)
    this.#inline.set(style, own)
    return merge(found, own)
  }
}
