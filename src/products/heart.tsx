/** Whether a product is one of the shopper's favourites. */
export function Heart({ isFavorite, onToggle }: { isFavorite: boolean; onToggle(): void }) {
  return (
    <button
      type="button"
      class="pm-icon-button"
      aria-label={isFavorite ? 'Remove from Favorites' : 'Add to Favorites'}
      onClick={event => {
        // Keeps the click from also reaching click handlers on the elements around the button, so
        // that a tap on the heart does nothing there.
        event.stopPropagation()
        onToggle()
      }}
    >
      <i class={`fa ${isFavorite ? 'fa-heart-full pm-primary-alt-color' : 'fa-heart'}`} />
    </button>
  )
}
