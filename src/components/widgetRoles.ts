/** What the widgets call a list or a grid lacks its rows: a screen reader hears buttons in a group instead. */
const ROLES = {
  group: '.van-picker-column__wrapper, .van-calendar__days',
  button: '.van-calendar__day[role], .van-index-bar__index',
}

function amend(box: HTMLElement) {
  for (const [role, places] of Object.entries(ROLES))
    for (const place of box.querySelectorAll(places)) place.setAttribute('role', role)
  // The arrow keys lead to the other letters.
  for (const letter of box.querySelectorAll('.van-index-bar__index'))
    letter.setAttribute('tabindex', letter.previousElementSibling ? '-1' : '0')
}

/** For a box in which they are drawn, also later. */
export const vWidgetRoles = {
  mounted(box: HTMLElement) {
    amend(box)
    new MutationObserver(() => amend(box)).observe(box, { childList: true, subtree: true })
  },
}
