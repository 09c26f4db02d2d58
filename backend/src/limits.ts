/** A kind of heavy work: so much of it goes on at once, the others wait, and whoever comes then is sent away. */
export interface Share {
  atOnce: number
  waiting: number
}

export interface TimedShare extends Share {
  /** What takes longer is ended. */
  seconds: number
}

const kilobyte = 1000
const megabyte = 1_000_000

/**
 * What requests may take of this machine, so that nobody stops the others. Each entry stands in the operation manual with
 * its comment.
 */
export const limits = {
  /** Passwords that are compared or encrypted. */
  passwords: { atOnce: 1, waiting: 20, seconds: 20 },
  /** People who sign in with a password, or sign up. */
  signIns: { atOnce: 4, waiting: 20 },
  /** Calendar feeds that are written. */
  calendarFeeds: { atOnce: 1, waiting: 50, seconds: 10 },
  /** Archives of books that are made. */
  bookArchives: { atOnce: 1, waiting: 20 },
  /** Signed PDFs of quotes that are made. */
  signedQuotes: { atOnce: 1, waiting: 20, seconds: 20 },
  /** AI assistants that are answered. Each key has a thread with the records of its person, and so many are kept. */
  assistants: { atOnce: 8, waiting: 100, seconds: 60 },
  /** Seconds that the thread of an assistant is kept after its last question. */
  idleAssistantSeconds: 300,
  /** Questions that an assistant may ask in a minute. */
  assistantQuestions: 60,
  /** Large requests for rows that are carried out. Of those who wait one person has a quarter. */
  largeRequests: { atOnce: 4, waiting: 100 },
  /** Large requests whose text is unpacked and read. */
  largeTexts: { atOnce: 1, waiting: 4, seconds: 20 },
  /** Large requests to functions without a session, such as a customer's signature. Of those who wait one network has a quarter. */
  strangersRequests: { atOnce: 4, waiting: 100 },
  /** Bytes up to which a request waits behind no large one, packed or not. */
  smallRequest: 100 * kilobyte,
  /** Large files that are received. Those that wait are read only then. Of those who wait one person has a quarter. */
  largeFiles: { atOnce: 4, waiting: 400 },
  /** Bytes up to which a file waits behind no large one. */
  smallFile: megabyte,
  /** Seconds that a question to the database may take, when a person asks it. */
  questionSeconds: 60,
  /** Seconds that the server's own questions to the embedded database may take. Nobody else is answered meanwhile. */
  ownQuestionSeconds: 600,
  /** Bytes that the rows of one answer may have. */
  answer: 50 * megabyte,
  /** Bytes of answers that a person has not read yet. Whoever has more waiting is sent away. */
  unreadAnswers: 50 * megabyte,
  /** Bytes that a packed request may hold. */
  unpacked: 10 * megabyte,
  /** Bytes that a request for rows may have, packed or not, when nobody is signed in. */
  strangersRows: megabyte,
  /** Letters that a search with "like" may have. */
  pattern: 200,
  /** Bytes of a live message. */
  liveMessage: megabyte,
  /** Bytes that may wait for a device that doesn't read its live messages. */
  unreadMessages: 4 * megabyte,
  /** Seconds between two questions to a device with live messages whether it is still there. */
  presenceCheckSeconds: 20,
  /** Pixels that a signature may have: a phone's photo of one has 12 million. */
  signaturePixels: 16_000_000,
  /** Bytes that each packed part of a quote's PDF may hold. */
  paperPart: 20 * megabyte,
  /** Years before and after today that a calendar feed shows. */
  feedYears: 10,
  /** Days of shoots that a calendar feed shows, the latest first. */
  feedDays: 20_000,
  /** Bytes that a request may have, by its address. Whoever signs up is a stranger and needs little. */
  bodies: [
    [/^\/storage\//, 52_429 * kilobyte], // the largest bucket
    [/^\/auth\//, 50 * kilobyte],
    [/^\/realtime\//, megabyte],
    [/^\/functions\/v1\/receive-einvoice/, 27 * megabyte],
    [/^/, 10 * megabyte],
  ] as [address: RegExp, bytes: number][],
}
