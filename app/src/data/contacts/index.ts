// Who is the same person, and how contacts become one.

export {
  type ParsedAddress,
  type PrefilledAddress,
  parseAddress,
  parseLetterAddress,
  prefillContactAddress,
  streetLine,
} from './address'
export { type AddressBook, addressBookOf } from './addressBook'
export { asClient, clientContactOf, clientNameOf, contactCalled, withClientName } from './client'
export {
  applyCrewDedupe,
  type CrewDedupeOp,
  planBookingDedupe,
  planCrewDedupe,
  remapCrewPickupAppointments,
} from './crewDedupe'
export { crewIdentityKey, mergeCrewRecords } from './crewIdentity'
export {
  answerOf,
  buildMergedContactResolver,
  type ContactFact,
  chooseSurvivorContact,
  type DedupePlan,
  type Disagreement,
  findDisagreements,
  fullestNamed,
  mergeContactFields,
  planContactDedupe,
  survivorOf,
} from './merge'
export {
  allRolesOf,
  areNamesFitting,
  dayRateOf,
  emailsOf,
  isCompany,
  isFromAbroad,
  isNameBegun,
  isNameReplaced,
  isOtherName,
  looksLikeEmail,
  nameWords,
  nationalNumber,
  phoneKey,
  phonesOf,
  plainEmail,
  plainName,
  rolesOf,
  shownRole,
  withReach,
} from './people'
export { type OfferedPerson, peopleToOffer } from './peopleToOffer'
export { buildProfileContact } from './profileContact'
export {
  autoLinkCrewToContacts,
  contactIdsReferencedByProject,
  contactsOfCrew,
  withContactEdit,
} from './projectLinks'
export { rankContacts } from './rankContacts'
export { readEmail, readEmails } from './readEmail'
export {
  contactMatchReasons,
  contactSimilarity,
  type DuplicatePair,
  findDuplicateContacts,
  findDuplicatesInSteps,
  type MatchReason,
} from './similarity'
export { writeVCards } from './writeVCards'
