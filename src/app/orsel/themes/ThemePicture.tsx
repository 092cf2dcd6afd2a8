import { RemoteImage } from '@components/RemoteImage';
import { useRetryOnReconnect } from '@components/useRetryOnReconnect';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { Log_W } from '@orsel/foundation/log/Log';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { Theme } from '@orsel/generallock/themes';
import { files } from '@platform/files';
import { useCallback, useEffect, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

interface ThemePictureProps {
  lockInfo: CardDeviceInfoModel;
  theme: Theme;
  /** The whole picture, or so much of it that its place is filled. */
  fit?: 'contain' | 'cover';
  style?: StyleProp<ViewStyle>;
}

/** What a theme looks like. */
export function ThemePicture({ fit = 'contain', ...props }: ThemePictureProps) {
  const { theme, style } = props;
  const { ver, url } = theme.themeDesc;
  switch (ver) {
    case undefined:
    case 4:
      return <RemoteImage uri={url} resizeMode={fit} style={style} />;
    case 2:
    case 3:
      return <EncryptedPicture {...props} fit={fit} />;
    default:
      return <RemoteImage uri={undefined} resizeMode={fit} style={style} />;
  }
}

/** One that lies in the cloud under the lock's key, and on the phone once it was seen. */
function EncryptedPicture(props: ThemePictureProps & { fit: 'contain' | 'cover' }) {
  const { lockInfo, theme, fit, style } = props;
  const [path, setPath] = useState<string>();
  const [hasFailed, setFailed] = useState(false);
  // When the theme has been read again, what could not be had is asked for again too.
  const ask = useCallback(() => {
    let isAwaited = true;
    fetchPicture(lockInfo, theme).then(({ data }) => {
      if (isAwaited) {
        setPath(data?.filePath);
        setFailed(!data);
      }
    });
    return () => {
      isAwaited = false;
    };
  }, [lockInfo, theme]);
  useEffect(ask, [ask]);
  useRetryOnReconnect(hasFailed, ask);

  /** The copy is damaged, and must not be found again. */
  const drop = (copy: string) => {
    setPath(undefined);
    setFailed(true);
    files.remove(copy).catch((error) => Log_W('A damaged picture stays', error));
  };

  return (
    <RemoteImage
      uri={path}
      resizeMode={fit}
      style={style}
      failureIcon={hasFailed ? 'imageOffOutline' : 'imageOutline'}
      onError={path ? () => drop(path) : undefined}
    />
  );
}

async function fetchPicture(
  lockInfo: CardDeviceInfoModel,
  theme: Theme,
): Operation<{ filePath: string }> {
  const locks = generalLocks();
  const encrypted = await locks.downloadTheme(theme, lockInfo);
  return encrypted.failure ? encrypted : locks.decryptTheme(encrypted.data.filePath, lockInfo);
}
