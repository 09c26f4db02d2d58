/**
 * The language of a mail about a request for gear: that in which somebody has asked, else the one that the sender names. Older
 * requests don't know it.
 */
export const requestLanguage = (
  { requester_language }: { requester_language: string | null },
  { language }: { language?: unknown },
): 'de' | 'en' => ((requester_language ?? language) === 'de' ? 'de' : 'en')
