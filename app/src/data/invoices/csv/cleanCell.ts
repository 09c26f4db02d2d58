/** Unseen characters, which would make two equal names differ; line breaks and tabs stay. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what it takes out
const unseen = /[\u0000-\u0008\u000b\u000c\u000e-\u001f\u007f\u200b-\u200f\u202a-\u202e\u2060\ufeff]/g

const longest = 2000

/** A cell of a foreign file as it may stand in a record. */
export const cleanCell = (value: string | undefined): string =>
  (value ?? '').replace(unseen, '').trim().slice(0, longest)
