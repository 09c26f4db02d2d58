/** The id of the element that holds the page. */
export const mainId = 'main'

export const focusMain = () => document.getElementById(mainId)?.focus()
