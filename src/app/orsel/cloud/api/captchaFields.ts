/** Result of the captcha page. The spelling of the names depends on the page's version. */
export type CaptchaResult = Partial<
  Record<
    | 'lot_number'
    | 'captcha_output'
    | 'pass_token'
    | 'gen_time'
    | 'lotNumber'
    | 'captchaOutput'
    | 'passToken'
    | 'genTime',
    string
  >
>;

export const toCaptchaFields = (result: CaptchaResult = {}) => ({
  lotNumber: result.lot_number ?? result.lotNumber ?? '',
  captchaOutput: result.captcha_output ?? result.captchaOutput ?? '',
  passToken: result.pass_token ?? result.passToken ?? '',
  genTime: result.gen_time ?? result.genTime ?? '',
});
