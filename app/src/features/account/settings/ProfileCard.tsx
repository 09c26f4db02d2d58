/*
 * Shows who is signed in, with picture, name, role, phone and address, and opens the editor for
 * them. Values come from the auth context, where the stored profile goes before the data of the
 * sign-in. The picture has its own path: the camera button opens the file choice, the chosen file
 * goes to the cropper, and the cropped result is uploaded and then written to the profile.
 */
import { Camera, Pencil } from 'lucide-react'
import { useRef, useState } from 'react'
import { uploadProfilePicture } from '@/data/user/uploadProfilePicture'
import { useTranslation } from '@/i18n'
import { Avatar, Button, FileInput, IconButton } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { reportError } from '@/shared/services/logger'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { ProfileEditor } from '../components/ProfileEditor'
import './ProfileCard.css'

/**
 * Lazy loading expects a module with a default export, and ImageCropper is a named one, so it is
 * wrapped here. Its code is loaded when it is first rendered, after a picture was chosen.
 */
const ImageCropper = lazyWithRetry(async () => ({
  default: (await import('@/shared/components/ImageCropper')).ImageCropper,
}))

export function ProfileCard() {
  const { t } = useTranslation()
  const { user, userProfile } = useAuthContext().auth
  // Picks between an icon and a button with text. Both carry the same data-tour value, so a tour
  // finds whichever is on the page.
  const isPhone = useMediaQuery('(max-width: 767px)')
  const [isEditing, setIsEditing] = useState(false)
  // Stays below the hooks: React needs the same hooks in the same order on each render, also when
  // the user appears or goes.
  if (!user) return null
  const edit = t('account.profile.edit', 'Edit profile')
  // May be absent, hence the optional reads below. An empty display name falls back to that of the
  // sign-in, whereas an empty photoURL does not, since ?? passes over null and undefined alone.
  const profile = userProfile
  // Empty parts drop out before joining. With a city but no postal code the city stands alone,
  // without a leading space, and without a street the line has no comma.
  const place = [profile?.postalCode, profile?.city].filter(Boolean).join(' ')
  const street = [profile?.street, profile?.houseNumber].filter(Boolean).join(' ')
  return (
    <section id="profile" className="ui-card profile-card" aria-label={t('account.profile.title', 'Profile')}>
      <ProfilePicture uid={user.uid} photoURL={profile?.photoURL ?? user.photoURL} />
      <div className="grow">
        <h2 className="wrap-anywhere">{profile?.displayName || user.displayName}</h2>
        <p>{[profile?.role, profile?.phoneNumber].filter(Boolean).join(' · ')}</p>
        <p>{[street, place].filter(Boolean).join(', ')}</p>
      </div>
      {isPhone ? (
        <IconButton icon={Pencil} label={edit} data-tour="edit-profile" onClick={() => setIsEditing(true)} />
      ) : (
        <Button icon={Pencil} data-tour="edit-profile" onClick={() => setIsEditing(true)}>
          {edit}
        </Button>
      )}
      {isEditing && <ProfileEditor onClose={() => setIsEditing(false)} />}
    </section>
  )
}

function ProfilePicture({ uid, photoURL }: { uid: string; photoURL: string | null }) {
  const { t } = useTranslation()
  const { actions } = useAuthContext().auth
  // Holds the file and at the same time decides whether the cropper is open; setting it to null
  // closes the dialog.
  const [chosen, setChosen] = useState<File | null>(null)
  // Lets the camera button click the file input, which is what opens the file choice.
  const input = useRef<HTMLInputElement>(null)
  const title = t('settings.user.profile.title', 'Profile Picture')

  const save = async (picture: Blob) => {
    try {
      // The upload comes first because its result is the address that the profile stores. If it
      // fails, updateProfile is not called and the profile keeps the picture it had.
      await actions.updateProfile({ photoURL: await uploadProfilePicture(uid, picture) })
    } catch (error) {
      reportError({
        message: 'Profile picture update error',
        error,
        source: 'ProfilePictureSection.handleProfilePictureChange',
      })
      // Passed on after the report, so that the promise given to the cropper rejects. Swallowed
      // here, a failed save would look like a finished one.
      throw error
    }
  }
  return (
    <div className="picture" data-tour="profile-upload">
      <Avatar src={photoURL} alt={title} />
      <IconButton
        icon={Camera}
        size="sm"
        variant="default"
        label={t('account.profile.changePicture', 'Change profile picture')}
        onClick={() => input.current?.click()}
      />
      <FileInput ref={input} label={title} accept="image/*" onChoose={setChosen} />
      {chosen && (
        <DialogOnDemand onClose={() => setChosen(null)}>
          <ImageCropper
            image={chosen}
            isRound
            title={title}
            onCropped={save}
            onClose={() => setChosen(null)}
          />
        </DialogOnDemand>
      )}
    </div>
  )
}
