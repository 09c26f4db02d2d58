/** A form in front of the page, which may hold what somebody typed; on phones any sheet. */
export interface OpenForm {
  hasChanges: () => boolean
  /** Closes the form, or asks first. `then` follows once it has gone. */
  leave: (then?: () => void) => void
  /** Only of a form that is the page itself: whether somebody has left it, so that a step back leads to another page. */
  isLeftPage?: () => boolean
}

const forms: OpenForm[] = []
const listeners = new Set<() => void>()

/** Notes an open form. Answers how to take it out again. */
export function registerOpenForm(form: OpenForm): () => void {
  forms.push(form)
  // What opens on top of another, such as its question, finds everything in place.
  if (forms.length === 1) {
    for (const listener of listeners) listener()
  }
  return () => {
    const place = forms.indexOf(form)
    if (place >= 0) forms.splice(place, 1)
  }
}

export const topForm = (): OpenForm | undefined => forms.at(-1)

export function subscribeToOpenForms(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}
