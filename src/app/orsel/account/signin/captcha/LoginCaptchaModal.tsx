import { animationDuration } from '@components/animationDuration';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { useAnnounceForAccessibility } from '@components/useAnnounceForAccessibility';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { HEIGHT } from '@orsel/foundation/screen/scaling';
import { Header } from '@orsel/framework/header/Header';
import { strings } from '@orsel/i18n/strings';
import { addBackKeyListener } from '@platform/backKey';
import { dismissKeyboard } from '@platform/keyboard';
import { hasNativeDriver } from '@platform/nativeDriver';
import { WebView } from '@platform/webView';
import type { WebViewHandle } from '@platform/webView.types';
import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { ActivityIndicator, Animated, StyleSheet, View } from 'react-native';
import type { Captcha } from './Captcha';
import { buildPageUrl, resolveCaptchaPageUrl } from './captchaPage';
import { parseCaptchaMessage } from './parseCaptchaMessage';

const SHOW_CAPTCHA = 'window.captchaObj?.showCaptcha?.(); true;';

/** Shows the captcha on a web page of the platform. */
export function LoginCaptchaModal({ captcha }: { captcha: Captcha }) {
  const page = useRef<WebViewHandle>(null);
  const url = useMemo(() => buildPageUrl(resolveCaptchaPageUrl(), captcha.id), [captcha.id]);
  const close = () => captcha.close();
  const fail = () => captcha.fail();

  useEffect(dismissKeyboard, []);
  useEffect(
    () =>
      addBackKeyListener(() => {
        captcha.close();
        return true;
      }),
    [captcha],
  );

  const onMessage = ({ text }: { text: string }) => {
    const message = parseCaptchaMessage(text);
    switch (message?.kind) {
      case 'ready':
        return page.current?.runScript(SHOW_CAPTCHA);
      case 'closed':
        return captcha.close();
      case 'failed':
        return captcha.fail(message.reason);
      case 'solved':
        return captcha.close(message.result);
    }
  };

  return (
    <SlidingSheet>
      <View style={styles.bar}>
        <Text style={textStyles.title}>{strings('loginPage.getSMS')}</Text>
        <Touchable onPress={close}>
          <Text style={[textStyles.body, styles.cancel]}>{strings('common.cancelTxt')}</Text>
        </Touchable>
      </View>
      {url ? (
        <WebView
          ref={page}
          content={{ url }}
          loading={<ActivityIndicator style={styles.middle} color={COLOR.COLOR_2550F7} />}
          onMessage={onMessage}
          onLoadError={fail}
          onHttpError={fail}
        />
      ) : (
        <View style={styles.middle}>
          <Text style={textStyles.detail}>{strings('errorMessage.captchaVerifyFail')}</Text>
        </View>
      )}
    </SlidingSheet>
  );
}

function SlidingSheet({ children }: { children: ReactNode }) {
  const [translateY] = useState(() => new Animated.Value(HEIGHT()));
  useAnnounceForAccessibility(strings('loginPage.getSMS'));
  useEffect(() => {
    Animated.timing(translateY, {
      toValue: 0,
      duration: animationDuration(240),
      useNativeDriver: hasNativeDriver,
    }).start();
  }, [translateY]);
  return (
    <Animated.View
      role="dialog"
      aria-modal
      aria-label={strings('loginPage.getSMS')}
      style={[styles.sheet, { transform: [{ translateY }] }]}
    >
      <Header />
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  sheet: { ...StyleSheet.absoluteFill, backgroundColor: COLOR.COLOR_WHITE },
  bar: {
    height: 50,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingLeft: 20,
    paddingRight: 8,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: COLOR.COLOR_E7E7E7,
  },
  cancel: { paddingHorizontal: 12, color: COLOR.COLOR_2550F7 },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 20 },
});
