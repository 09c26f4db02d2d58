// Addresses in `code`, such as `/contacts`, are pages of the application or something that the server answers.
import { codeIn } from '../documents.mjs'
import { isFile } from '../files.mjs'
import { isSaid } from '../names.mjs'
import { isPage } from '../pages.mjs'

/** The server's addresses have two halves, as in "/auth/v1" and "/health". Functions are named after their files. */
const isJoined = ([service, version, ...rest]) =>
  Boolean(rest.length) &&
  isSaid(`/${service}/${version}`) &&
  (service === 'functions' ? isFile(`backend/functions/${rest[0]}.ts`) : isSaid(`'/${rest.join('/')}`))

export default function* addresses(documents) {
  for (const document of documents) {
    for (const { code, line } of codeIn(document)) {
      const [, address] = /^(?:(?:GET|POST|PUT|PATCH|DELETE) )?(\/[\w\-/.:*?=&<>{}@$#]*)$/.exec(code) ?? []
      if (!address || isPage(address)) continue
      const [fixed] = address.slice(1).split(/[?#<{*]|\/$|:(?=\w)/)
      if (fixed && !isSaid(fixed) && !isJoined(fixed.split('/')))
        yield { path: document.path, line, text: `nothing answers at ${address}` }
    }
  }
}
