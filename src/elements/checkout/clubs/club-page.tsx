/*
 * Renders the page of one wine club from its record, without loading or storing anything. The
 * picture, price, facts and subscribe button depend on the club having a name, whereas the
 * description is shown with or without one. Both buttons hand the same record back through the
 * optional callbacks, so the caller decides what joining or showing details means.
 */
import type { ClubRecord } from '../../../client/records/club'
import { safeUrl } from '../../../tools/safe-url'
import { Markup } from '../../../view/markup'
import { ClubFacts, LargePrice, SubscribeButton } from './club-parts'

interface ClubPageProps {
  club?: ClubRecord
  subscribeClub?(club: ClubRecord): void
  /** Called when a member wants to see the details of their subscription. */
  showDetails?(club: ClubRecord): void
}

export function ClubPage({ club, subscribeClub, showDetails }: ClubPageProps) {
  // An empty record passes this check. It gives an empty `club` box, because both blocks below
  // depend on fields that it lacks.
  if (!club) return null
  const { name, description, subscribed } = club
  // The link and the picture share this address. If there is none, the glass icon takes the place
  // of both.
  const image = safeUrl(club.image)
  return (
    <div class="club">
      {name && (
        <>
          <h2 class="club-title" data-hook="club-container-nativation-title">
            <span>Club /</span> {name}
          </h2>
          <div class="pm-feature">
            <div class="feature-picture">
              {image ? (
                <a href={image} target="_blank" rel="noopener" aria-label={`Picture of ${name}`}>
                  <img src={image} alt="" />
                </a>
              ) : (
                <i class="fa fa-glass" />
              )}
              <LargePrice {...club} />
            </div>
            <div class="feature-text">
              {subscribed && (
                <button type="button" class="pm-clear-button" onClick={() => showDetails?.(club)}>
                  See my subscription details
                </button>
              )}
              <h3 class="feature-name pm-primary-alt-color">{name}</h3>
              <ClubFacts {...club} />
              <SubscribeButton
                club={club}
                class="button-pellmora-alt"
                onSubscribe={() => subscribeClub?.(club)}
              />
            </div>
          </div>
        </>
      )}
      {description && (
        <section class="club-details">
          <h3 class="pm-primary-alt-color">Details:</h3>
          <Markup text={description} />
        </section>
      )}
    </div>
  )
}
