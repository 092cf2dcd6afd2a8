import { Icon } from '@components/Icon';
import { useRetryOnReconnect } from '@components/useRetryOnReconnect';
import { accounts } from '@orsel/cloud/account/AccountController';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Picture } from '@platform/picture';
import { type ReactNode, useCallback, useEffect, useEffectEvent, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

interface AvatarProps {
  /** Of the cloud, where it may lie encrypted, or a file of the phone. */
  avatar?: string | null;
  avatarStyle: StyleProp<ViewStyle>;
  /** For a user without a picture. */
  defaultImage?: ReactNode;
  /** For a screen that stays when it is left: what could not be had is asked for again at each return. */
  isScreenVisible?: boolean;
}

/** The picture of a user. */
export function Avatar({ avatar, avatarStyle, defaultImage, isScreenVisible = true }: AvatarProps) {
  const file = useAvatarFile(avatar ?? '', isScreenVisible);
  const [broken, setBroken] = useState<string>();
  const isThere = file !== undefined && file !== broken;
  return (
    <View style={[styles.place, avatarStyle, styles.frame]}>
      {isThere ? (
        <Picture url={file} style={StyleSheet.absoluteFill} onError={() => setBroken(file)} />
      ) : (
        (defaultImage ?? <Icon name="account" size={28} color={COLOR.COLOR_WHITE} />)
      )}
    </View>
  );
}

/** The picture as a file of this phone, once it is there. */
function useAvatarFile(url: string, isScreenVisible: boolean): string | undefined {
  const [copy, setCopy] = useState<{ url: string; filePath?: string }>();
  const isRemote = url.startsWith('http');
  const download = useCallback(() => {
    let isCurrent = true;
    if (isRemote) {
      accounts()
        .downloadAvatar(url)
        .then(({ data }) => isCurrent && setCopy({ url, filePath: data?.filePath }));
    }
    return () => {
      isCurrent = false;
    };
  }, [url, isRemote]);
  useEffect(download, [download]);
  const isAnswered = copy?.url === url;
  const hasFailed = isAnswered && !copy.filePath;
  useRetryOnReconnect(hasFailed, download);
  const retry = useEffectEvent(() => hasFailed && download());
  useEffect(() => {
    if (isScreenVisible) {
      retry();
    }
  }, [isScreenVisible]);

  if (!isRemote) {
    return url || undefined;
  }
  // Never the former user's picture while that of the new one is on its way.
  return isAnswered ? copy.filePath : undefined;
}

const styles = StyleSheet.create({
  place: { backgroundColor: COLOR.COLOR_B7B7B7 },
  frame: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
});
