/*
 * Turns an array of clubs into cards, or into a short message if there are none. It loads nothing
 * itself. The list binds each card's two actions to that card's club, so the card reports a tap
 * without arguments and the list passes the club on to the matching callback. Without a callback
 * the tap has no effect.
 */
import type { ClubRecord } from '../../../client/records/club'
import { ChoiceLink } from '../../../pieces/choice-link'
import { safeUrl } from '../../../tools/safe-url'
import { stripMarkup } from '../../../tools/strip-markup'
import { ClubFacts, LargePrice, SubscribeButton } from './club-parts'

interface ClubsListProps<Club> {
  clubs?: readonly Club[]
  clubSelectedCallback?(club: Club): void
  subscribeToClubCallback?(club: Club): void
}

/**
 * The type parameter keeps the caller's own type: `StoreClubs` passes `ClubModel` objects and gets
 * the same objects back in its callbacks, not bare records.
 */
export function ClubsList<Club extends ClubRecord>(props: ClubsListProps<Club>) {
  const { clubs = [], clubSelectedCallback, subscribeToClubCallback } = props
  // A missing array and an empty one look the same here, so a caller that is still loading has to
  // show its own placeholder.
  if (!clubs.length) return <p class="clubs-none pm-primary-alt-color">No clubs yet.</p>
  return (
    <div class="clubs">
      {clubs.map(club => (
        <ClubCard
          key={club.id}
          club={club}
          onOpen={() => clubSelectedCallback?.(club)}
          onSubscribe={() => subscribeToClubCallback?.(club)}
        />
      ))}
    </div>
  )
}

interface ClubCardProps {
  club: ClubRecord
  onOpen(): void
  onSubscribe(): void
}

/**
 * A club in the list. The link in the title is stretched over the card, so a tap anywhere opens the club's
 * page. Shoppers can join a club without a picture only on that page.
 */
function ClubCard({ club, onOpen, onSubscribe }: ClubCardProps) {
  const { name, image } = club
  // The card shows the description as plain text, and leaves out the section if no text remains.
  const about = stripMarkup(club.description)
  // A club without a name gets no card, because its title is the link that opens it. The list
  // still counts it, so the message for an empty list doesn't appear.
  if (!name) return null
  return (
    <article class="pm-feature pm-card">
      <div class="feature-picture">
        {image ? (
          <img src={safeUrl(image)} alt="" data-hook="club-image" />
        ) : (
          <i class="fa fa-glass" />
        )}
        <LargePrice {...club} />
      </div>
      <div class="feature-text">
        <h3 class="feature-name" data-hook="club-name">
          <ChoiceLink class="pm-covering pm-primary-alt-color" onChoose={onOpen}>
            {name}
          </ChoiceLink>
        </h3>
        <div class="feature-columns">
          <ClubFacts {...club} />
          {about && (
            <section class="feature-details">
              <h3>Details:</h3>
              <p data-hook="club-description">{about}</p>
            </section>
          )}
        </div>
        {image && (
          <SubscribeButton club={club} class="button-pellmora-outline" onSubscribe={onSubscribe} />
        )}
      </div>
    </article>
  )
}
