import { answerJobs } from '../threads/answerJobs'
import { limitPaperParts } from './limitPaperParts'
import { makeSignedQuote } from './signedQuote'

const hadLargeParts = limitPaperParts()
answerJobs(async (job: Parameters<typeof makeSignedQuote>) => {
  const file = await makeSignedQuote(...job)
  if (hadLargeParts()) throw new Error('The PDF of this quote holds too much.')
  return file
})
