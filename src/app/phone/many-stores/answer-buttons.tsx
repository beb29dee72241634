interface AnswerButtonsProps {
  answers: [icon: string, text: string, go: () => void][]
}

/** Large buttons with the possible answers to the question above them. */
export function AnswerButtons({ answers }: AnswerButtonsProps) {
  return (
    <div class="multistore-ways">
      {answers.map(([icon, text, go]) => (
        <button key={text} type="button" class="pm-card pm-item" onClick={go}>
          <i class={`fa ${icon}`} /> {text} <i class="fa fa-chevron-right fa-small pm-item-end" />
        </button>
      ))}
    </div>
  )
}
