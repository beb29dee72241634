export const SHOPPER_ADA = {
  email: 'ada@example.com',
  name: 'Ada',
  phone_number: '4015550100',
  password: 'correct horse',
  password_confirmation: 'correct horse',
}

/** June has no e-mail address here, because not all tests and pages use the same one. */
export const SHOPPER_JUNE = {
  name: 'June Marlowe',
  phone_number: '(401) 555-0142',
  date_of_birth: '1988-05-04',
  password: 'a long summer',
  password_confirmation: 'a long summer',
}

export const HOME_ADDRESS = {
  street_address: '12 Benefit Street',
  city: 'Providence',
  state: 'RI',
  zipcode: '02903',
  country_code: 'US',
}
